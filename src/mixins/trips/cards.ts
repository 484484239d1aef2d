import type { Trip, TripProduct, TripTip } from '@/common/endpoints/orders/trips'
import { productTypeConfig } from '@/common/products'

export const tripDataTypes = { waiting: 1, processing: 2, booked: 3, listed: 4 }

/** The chips above a list of orders. */
export const productTypeList = [
  { type: 0, name: '全部' },
  { type: productTypeConfig.hotel, name: '酒店' },
  { type: productTypeConfig.flight, name: '机票' },
  { type: productTypeConfig.train, name: '火车票' },
  { type: productTypeConfig.car, name: '用车' },
  { type: productTypeConfig.takeout, name: '外卖' },
]

export const onlyTexts = (...texts: unknown[]) => texts.filter((text): text is string => !!text && typeof text === 'string')

export const purposeOf = ({ IsTravelBussiness }: Pick<Trip, 'IsTravelBussiness'>) => IsTravelBussiness ? '因公' : '因私'

/** The line above a booked trip. */
export function destinationOf({ ProductType, ArrivalCity = '' }: Trip) {
  if (ProductType === productTypeConfig.car) return `预约${ArrivalCity}用车`
  return `${ProductType === productTypeConfig.hotel ? '入住' : '前往'}${ArrivalCity}`
}

const oneOfSeveral = 4

/** What a card's header tells of the order's state. Flights that belong together tell it once. */
export function statusOf({ TripDataType, OrderStatusDesc, ProductInfos }: Trip, index = 0) {
  const isToldAbove = index > 0 && ProductInfos?.[index]?.ProductSubType === oneOfSeveral
  return TripDataType === tripDataTypes.listed && !isToldAbove ? OrderStatusDesc : ''
}

export const flightTags = (trip: Trip, { ProductSubType, IsChangeOrder }: TripProduct, index: number) => onlyTexts(
  ProductSubType === 1 && '去程',
  ProductSubType === 2 && '返程',
  ProductSubType === oneOfSeveral && `第${index + 1}段`,
  IsChangeOrder && '改签',
  purposeOf(trip),
)

export const trainTags = (trip: Trip, { TrainLink, IsChangeOrder, IsGrabOrder }: TripProduct) => onlyTexts(
  Number(TrainLink) === 1 && '第1程',
  Number(TrainLink) === 2 && '第2程',
  IsChangeOrder && '改签',
  purposeOf(trip),
  IsGrabOrder && '抢票',
)

export function viaText({ TransferNum = 0, StopNum = 0 }: Pick<TripProduct, 'TransferNum' | 'StopNum'>) {
  if (TransferNum > 0 && StopNum > 0) return `${TransferNum}转${StopNum}停`
  if (TransferNum > 0) return `${TransferNum > 1 ? TransferNum : ''}转`
  return StopNum > 0 ? `${StopNum > 1 ? StopNum : ''}停` : ''
}

const isGate = ({ Key, Title }: TripTip) => Key ? Key === 'entrance' : Title === '检票口'

/** A seat comes as "二等座-05车,12A号". */
export function seatsOf(tips: TripTip[]) {
  const rows = tips.filter(tip => tip.Value && !isGate(tip)).map(({ Title, Value = '', StatusDesc }) => {
    const [PriceName = '', place = ''] = Value.split('-')
    const [SeatName = '', SeatNum = ''] = place.split(',')
    return { Title, PriceName, SeatName, SeatNum, StatusDesc }
  })
  return { gate: tips.filter(isGate).at(-1)?.Value ?? '', rows }
}
