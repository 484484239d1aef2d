import { type Envelope, errand } from '../../endpoint'

export const norvantMApiModule = 'norvant-m-api'
/** Pictures of the feedback pages go here, under the same module. */
export const commonUploadAddress = 'common/upload'

/** Takes "data:image/…;base64,…" and gives the picture's address. */
export const UploadImage = errand<{ ImageFile: string }, Envelope & { ImageSrc: string }>('b2b', 'Common/UploadImage')
