import { defineStore } from 'pinia'
import type { TransferRoute } from '../endpoints/train/search'

const berths = ['硬卧', '软卧', '高级软卧', '一等卧', '二等卧']

interface PricedSeat {
  SeatName: string
  MaxPrice: number
  SeatCode: string
}

/** A class of seats as a grab offers it: at the price of its dearest place. */
export const grabSeatOf = ({ SeatName, MaxPrice, SeatCode }: PricedSeat) => ({
  SeatName,
  Price: MaxPrice,
  SeatCode,
  extra: berths.includes(SeatName) ? '下铺' : '',
  tips: SeatName === '无座' ? '成功率提高40%' : '',
})
export type GrabSeat = ReturnType<typeof grabSeatOf>

const state = () => ({
  /** The train list shows journeys with a change of trains. */
  trainIsTransfer: false,
  /** That list is to load again when it shows next. */
  transferListRefresh: false,
  trainDetailInfo: {} as Partial<TransferRoute>,
  /** `TrainSign` of the train that is to be grabbed, and the name of the seat */
  mainTrainNo: '',
  mainTrainNoSeat: '',
  mainTrainSeats: [] as GrabSeat[],
  /** More days on which a ticket may be grabbed. */
  travelFormDates: [] as string[],
})

export const useIndexTrainStore = defineStore('indexTrain', {
  state,

  actions: {
    setTrainDetailInfo(route?: TransferRoute) { this.trainDetailInfo = route ?? {} },
    SETMAINTRAINSEATS(seats: PricedSeat[] = []) { this.mainTrainSeats = seats.map(grabSeatOf) },
  },
})
