/** Between 0 and 1, the same for the same numbers at each start. */
export function chance(...seeds: number[]): number {
  let mixed = 0
  for (const seed of seeds) {
    mixed = Math.imul(mixed ^ seed, 0x9E3779B1)
    mixed ^= mixed >>> 15
    mixed = Math.imul(mixed, 0x85EBCA77)
    mixed ^= mixed >>> 13
  }
  return (mixed >>> 0) / 2 ** 32
}

export const oneOf = <Entry>(list: readonly Entry[], ...seeds: number[]): Entry => list[Math.floor(chance(...seeds) * list.length)]!
