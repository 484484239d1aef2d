/** An icon's class and a label. */
interface Facility {
  src: string
  name: string
}

const facilities: Partial<Record<number | string, Facility>> = {
  101: { src: 'icon-[tabler--wifi]', name: 'wifi' },
  201: { src: 'icon-[tabler--network]', name: '宽带' },
  301: { src: 'icon-[tabler--parking]', name: '停车场' },
  401: { src: 'icon-[tabler--plane-arrival]', name: '接机服务' },
  501: { src: 'icon-[tabler--swimming]', name: '游泳池' },
  601: { src: 'icon-[tabler--presentation]', name: '会议室' },
  701: { src: 'icon-[tabler--tools-kitchen-2]', name: '餐厅' },
  801: { src: 'icon-[tabler--barbell]', name: '健身房' },
  901: { src: 'icon-[tabler--bus]', name: '班车接送' },
  1001: { src: 'icon-[tabler--currency-dollar]', name: '外币兑换' },
  1011: { src: 'icon-[tabler--luggage]', name: '行李寄存' },
}

/** The first ten; a code that is not known leaves its place empty. */
export const GetFacility = (codes: (number | string)[]): Facility[] =>
  codes.slice(0, 10).map(code => facilities[code] ?? { src: '', name: '' })
