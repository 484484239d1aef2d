import { defineStore } from 'pinia'
import { setter } from './setter'

/** A journey with a change of trains. */
export interface TransferRoute {
  Segments: unknown[]
  TransferInfo: { StationName: string, TransferTime: string }[]
  TotalTime: string
  IsSameTransfer: boolean
  TransferTypeStr: string
  TransferType: number
}

const berths = ['硬卧', '软卧', '高级软卧', '一等卧', '二等卧']

const state = () => ({
  /** The train list shows journeys with a change of trains. */
  trainIsTransfer: false,
  /** That list is to load again when it shows next. */
  transferListRefresh: false,
  trainDetailInfo: {} as Partial<TransferRoute>,
  /** `TrainSign` of the train that is to be grabbed, and the name of the seat */
  mainTrainNo: '',
  mainTrainNoSeat: '',
  mainTrainSeats: [] as { SeatName: string, Price: number, SeatCode: string, extra: string, tips: string }[],
  /** More days on which a ticket may be grabbed. */
  travelFormDates: [] as string[],
})
const set = setter<ReturnType<typeof state>>()

export const useIndexTrainStore = defineStore('indexTrain', {
  state,

  actions: {
    setTrainIsTransfer: set('trainIsTransfer'),
    setTransferListRefresh: set('transferListRefresh'),
    setTrainDetailInfo(route?: TransferRoute) { this.trainDetailInfo = route ?? {} },
    SETMAINTRAINNO: set('mainTrainNo'),
    SETMAINTRAINNOSEAT: set('mainTrainNoSeat'),
    SETMAINTRAINSEATS(seats: { SeatName: string, MaxPrice: number, SeatCode: string }[] = []) {
      this.mainTrainSeats = seats.map(({ SeatName, MaxPrice, SeatCode }) => ({
        SeatName,
        Price: MaxPrice,
        SeatCode,
        extra: berths.includes(SeatName) ? '下铺' : '',
        tips: SeatName === '无座' ? '成功率提高40%' : '',
      }))
    },
    SETTRAVELFORMDATES: set('travelFormDates'),
  },
})
