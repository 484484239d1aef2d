import { covering } from '@/kit/cover'
import { gift } from '@/kit/draft'
import { currentPage, navigateTo, type PageAddress, pages } from '@/kit/page'
import { type ImageSource, phone } from '@/kit/phone'
import { UploadImage as UploadImageApi } from './endpoints/app/upload'
import { inform, Toast } from './feedback'
import { failureText } from './refusals'
import { $request } from './request'
import { $permissionManager } from './utils/permission'

/** Their addresses, for the page that goes on with them. */
export const uploadedPictures = gift<string[]>('pictures')

/** px of the width, or of the height where that is all that is larger */
const sizes = { compressed: 1400, original: 4096 }

/** The picture as it is sent. */
export const prepareImage = (file: File, size: keyof typeof sizes = 'compressed') => phone.compressImage(file, sizes[size])

/** Empty when the permission is denied or the user cancels. */
export async function chooseImages(source: ImageSource, count: number): Promise<File[]> {
  const isAllowed = await $permissionManager.requestApplicationPermission(source === 'both' ? ['camera', 'album'] : source)
  return isAllowed ? phone.pickImages(source, count) : []
}

/** As many are sent at once. More would share a weak network until the time for all of them has run out. */
const abreast = 2

/**
 * Sends up to `count` files; each gives its address. When the last one has ended, the user reads what failed.
 * Gives what arrived, in the order of the files, and nothing to a page that was left.
 */
export async function uploadAll(files: File[], count: number, send: (file: File) => Promise<string>): Promise<string[]> {
  const page = currentPage()!
  const sent: Promise<string>[] = []
  /** So many in a row have had no answer. */
  let lost = 0
  files.forEach((file, index) => {
    const upload = async () => {
      if (index >= count) throw { message: `本次最多上传${count}张` }
      // Without a network each of the others would wait for all of its time.
      if (lost > abreast) throw null
      // All together may take longer than one cover lasts.
      return covering(() => send(file), '上传中...', page).then((address) => {
        lost = 0
        return address
      }, (refusal) => {
        lost = refusal ? 0 : lost + 1
        throw refusal
      })
    }
    sent.push(index < abreast ? upload() : sent[index - abreast]!.then(upload, upload))
  })
  const results = await covering(() => Promise.allSettled(sent), '上传中...')
  if (!pages.includes(page)) return []
  tellFailures(results.flatMap(result => (result.status === 'rejected' ? [result.reason] : [])), files.length)
  return results.flatMap(result => (result.status === 'fulfilled' ? [result.value] : []))
}

function tellFailures(errors: unknown[], fileCount: number) {
  // The other errors have been shown already.
  const untold = errors.filter(error => error !== undefined)
  if (!untold.length) return
  const reasons = [...new Set(untold.map(error => failureText(error, '上传失败，请稍后再试')))].join('；')
  // Whoever has looked away meanwhile would take those that have arrived for all.
  if (fileCount > 1) void inform(`${untold.length}张上传失败：${reasons}`)
  else Toast(reasons)
}

/** Lets the user take or choose pictures and stores them. The target page opens when any of them has arrived. */
export async function UploadImage(
  source: ImageSource,
  size: keyof typeof sizes = 'compressed',
  count = 1,
  targetPage?: PageAddress,
): Promise<string[]> {
  const files = await chooseImages(source, count)
  if (!files.length) return []
  const addresses = await uploadAll(files, count, async (file) => {
    const ImageFile = await imageToBase64(await prepareImage(file, size))
    const { ImageSrc } = await $request({ apiName: UploadImageApi, params: { ImageFile }, config: { notNeedAbort: true } })
    return ImageSrc
  })
  if (targetPage && addresses.length) uploadedPictures.give(addresses, () => navigateTo(targetPage))
  return addresses
}

/** "data:image/jpeg;base64,…" */
async function imageToBase64(file: File) {
  const bytes = new Uint8Array(await file.arrayBuffer())
  return `data:${file.type};base64,${btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))}`
}
