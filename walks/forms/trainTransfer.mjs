import newest from './trainNewest.mjs'

/** The newest train form for two trains with a change between them. */
export default {
  ...newest,
  // Only their enterprise offers changes of trains.
  member: ['traveller', 'applicant', 'marketer', 'director'],
  sends: 'TrainTicket/CreateTrainTransferOrder',
  open: ['/pages/product3.0/train/list', /^中转/, /^[GDK]\d+转/, /^预订$/, /^知道了$/],
}
