import newest from './trainNewest.mjs'

/** The newest train form for two trains with a change between them. */
export default {
  ...newest,
  // Only their enterprise offers changes of trains.
  member: ['traveller', 'applicant', 'marketer', 'director'],
  prepare(subject, world, member) {
    newest.prepare(subject, world, member)
    member.enterprise.configs[141] = '1'
  },
  sends: 'TrainTicket/CreateTrainTransferOrder',
  open: ['/pages/product3.0/train/list', /^中转/, /^[GDK]\d+转/, /^预订$/, /^知道了$/],
}
