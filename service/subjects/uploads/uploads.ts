import { worldPart } from '../../machinery/world'

/** The app tells a video by the ending of its address. */
const endingOf = ({ type }: Blob) => (type === 'video/webm' ? '.webm' : type.startsWith('video/') ? '.mp4' : '')

/** Files that members have sent. */
export const uploadsOf = worldPart(() => {
  const files: Blob[] = []
  return {
    /** Gives the address under which the file can be looked at. */
    keep: (file: Blob) => `/images/uploads/${files.push(file)}${endingOf(file)}`,
    find: (number: string) => files[Number.parseInt(number) - 1],
  }
})
