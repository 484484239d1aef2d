import { orderCommand, type Untold, type UntoldReply } from '../../endpoint'

export const SchemeOrderSubmitForExternal = orderCommand<Untold, UntoldReply>('b2b', 'Scheme/SchemeOrderSubmitForExternal')
export const CreateMICEOrder = orderCommand<Untold, UntoldReply>('b2b', 'Scheme/CreateMICEOrder')
export const CreateCustomizedOrder = orderCommand<Untold, UntoldReply>('b2b', 'Scheme/CreateCustomizedOrder')
