import { worldPart } from '../../machinery/world'

/** Files that members have sent. */
export const uploadsOf = worldPart(() => {
  const files: Blob[] = []
  return {
    /** Gives the address under which the file can be looked at. */
    keep: (file: Blob) => `/images/uploads/${files.push(file)}`,
    find: (number: string) => files[Number(number) - 1],
  }
})
