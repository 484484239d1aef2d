export interface PositionOptions {
  /** How old a position may be, in ms; a minute if absent. */
  maximumAge?: number
  /** How long it may take once the user allows it, in ms; ten seconds if absent. */
  timeout?: number
  type?: string
  accuracy?: string | null
  isHighAccuracy?: boolean
}

export interface Position {
  latitude: number
  longitude: number
  /** The coordinate system, where the phone says it. */
  type?: string
}

export type PhonePermission = 'push' | 'location' | 'record' | 'camera' | 'album' | 'contact' | 'calendar' | 'memo'
/** With "both" the user decides. */
export type ImageSource = 'camera' | 'album' | 'both'
export type PaymentProvider = 'alipay' | 'wxpay'

export interface CameraPreview {
  /** The live picture, for the page to place. */
  video: HTMLVideoElement
  /** A JPEG as a data address; the quality runs from 0 to 1. */
  snapshot(quality: number): Promise<string>
  close(): void
}

export interface Phone {
  /** Empty in a browser. */
  readonly system: '' | 'iOS' | 'Android'
  /** "none" without a network. */
  networkType(): Promise<string>
  /** Settles when a lost network has come back. */
  networkBack(): Promise<void>
  position(options?: PositionOptions): Promise<Position>
  makeCall(phoneNumber: string): Promise<void>
  copy(text: string): Promise<void>
  /** Empty when the user cancels. A browser may return more than `count`. */
  pickImages(source: ImageSource, count: number): Promise<File[]>
  /** A video of the album, with its length as far as the phone can tell it. */
  pickVideo(): Promise<{ file: File, seconds: number } | undefined>
  /** The picture as JPEG, upright, cut down to so many px in width, or in height where it is narrower. Refuses what is no picture. */
  compressImage(file: File, limit: number): Promise<File>
  /** iOS: the system's own number for the state of an authorisation. */
  authorisation(permission: PhonePermission): Promise<number>
  /** Android: asks the system for one permission. */
  requestPermission(permission: string): Promise<{ granted: string[], deniedPresent: string[], deniedAlways: string[] }>
  openAppSettings(): Promise<void>
  openAddress(address: string): Promise<void>
  /** Whether another app is installed: by its package on Android, by its scheme on iOS. */
  canOpen(app: string): Promise<boolean>
  /**
   * Hands the travel service's order information to Alipay or WeChat Pay. Rejects when the payment fails or is given up;
   * with `isUnknown` when the user is back and the other app has not said how it ended.
   */
  requestPayment(provider: PaymentProvider, orderInfo: string): Promise<void>
  /** Puts a PNG, given as a data address, into the album; a browser downloads it. */
  savePicture(picture: string, fileName: string): Promise<void>
  frontCamera(): Promise<CameraPreview>
  /** Keeps a text in the phone's secure store. A browser has none, and keeps nothing. */
  keepSecret(name: string, text: string): Promise<void>
  secret(name: string): Promise<string | undefined>
  forgetSecrets(): Promise<void>
  exitApp(): Promise<void>
  /**
   * Android: downloads a newer package of the app and hands it to the system's installer. Settles when the user has left
   * that, with true when it is installed; rejects with the installer's `code`, or without one when the download has failed.
   */
  installUpdate(address: string, onProgress: (percent: number) => void): Promise<boolean>
  /** Android: ends the app and opens it again. */
  restart(): Promise<void>
}
