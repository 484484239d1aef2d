const chinese = {
  tab: '中文',
  tips: '请在办理时，向前台出示该凭证',
  confirmation: '酒店确认号',
  confirmationHint: '请在酒店前台报确认号或报订单入住人姓名并出示护照办理入住。',
  trip: '行程信息',
  hotel: '酒店',
  guest: '入住人',
  checkIn: '入住时间',
  checkOut: '离店时间',
  roomType: '房型',
  rooms: '房间数',
  flightInfo: '机票信息',
  ticketNo: '机票票号',
  from: '出发地',
  to: '目的地',
  date: '起飞日期',
  flight: '航班号',
  save: '保存图片',
}

const english: typeof chinese = {
  tab: 'EN',
  tips: 'Please present this voucher at the front desk when you process',
  confirmation: 'Hotel confirmation No.',
  confirmationHint: 'Please report the confirmation number at the hotel front desk or the name of the booking person '
    + 'and present your passport to check in.',
  trip: 'Trip Info',
  hotel: 'Hotel',
  guest: 'Guest',
  checkIn: 'CI',
  checkOut: 'CO',
  roomType: 'Type',
  rooms: 'Rooms',
  flightInfo: 'Flight Info',
  ticketNo: 'No.',
  from: 'From',
  to: 'To',
  date: 'Date',
  flight: 'Flight',
  save: 'Save picture',
}

export const voucherTexts = [chinese, english]
