/** 1: the rate cannot be had. */
export type TagType = number | string

export const greyed = (type?: TagType) => Number(type) === 1 && 'opacity-60 grayscale'
