import { untyped } from '../../endpoint'

export const SchemeOrderSubmitForExternal = untyped('b2b', 'Scheme/SchemeOrderSubmitForExternal')
export const CreateMICEOrder = untyped('b2b', 'Scheme/CreateMICEOrder')
export const CreateCustomizedOrder = untyped('b2b', 'Scheme/CreateCustomizedOrder')
