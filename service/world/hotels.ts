export interface Hotel {
  HotelId: string
  HotelName: string
  Address: string
}

export const hotels = {
  jiangpan: { HotelId: '1001', HotelName: '江畔花园酒店', Address: '上海市浦东新区滨江大道1288号' },
  yunqi: { HotelId: '1002', HotelName: '云栖精选酒店', Address: '上海市静安区南京西路966号' },
} satisfies Record<string, Hotel>
