import { createHash } from 'node:crypto'
import { word } from './logos'

/** Letters that are hard to mistake for each other. */
const letters = 'ADELNRTV'

/** A picture is derived wholly from the time stamp in its address, so nothing needs to be stored. */
const chance = (stamp: unknown) => [...createHash('md5').update(String(stamp)).digest()]

export const textOfPicture = (stamp: unknown) => chance(stamp).slice(0, 4).map(byte => letters[byte % letters.length]).join('')

export const isPictureRead = (stamp?: number, typed?: string) => typed?.toUpperCase() === textOfPicture(stamp)

export function codePicture(stamp: unknown) {
  const [, , , , ...by] = chance(stamp)
  const drawn = [...textOfPicture(stamp)].map((letter, place) =>
    `<g transform="translate(${16 + place * 29} ${8 + by[place]! % 9}) rotate(${by[place + 4]! % 36 - 18} 9 11)">`
    + `${word(letter, 22, '#2f5f9e').svg}</g>`)
  return '<svg xmlns="http://www.w3.org/2000/svg" width="140" height="45" viewBox="0 0 140 45"><path fill="#e8f2ff" d="M0 0h140v45H0z"/>'
    + `${drawn.join('')}<path d="M0 ${by[8]! % 45}Q70 ${by[9]! % 45} 140 ${by[10]! % 45}" `
    + `fill="none" stroke="#2f5f9e" stroke-width="1.500"/></svg>`
}
