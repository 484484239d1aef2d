export interface PositionOptions {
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
export type ImageSource = 'camera' | 'album'

/** A picture that the user took or chose. */
export interface PhotoFile {
  name: string
  type: string
  /** "data:image/…;base64,…" */
  dataUrl: string
}

export interface Phone {
  /** Empty in a browser. */
  readonly system: '' | 'iOS' | 'Android'
  /** "none" without a network. */
  networkType(): Promise<string>
  position(options?: PositionOptions): Promise<Position>
  makeCall(phoneNumber: string): Promise<void>
  copy(text: string): Promise<void>
  /** Empty when the user changes his mind. */
  pickImages(source: ImageSource, count: number): Promise<PhotoFile[]>
  /** iOS: the system's own number for the state of an authorisation. */
  authorisation(permission: PhonePermission): Promise<number>
  /** Android: asks the system for one permission. */
  requestPermission(permission: string): Promise<{ granted: string[], deniedPresent: string[], deniedAlways: string[] }>
  openAppSettings(): Promise<void>
  openAddress(address: string): Promise<void>
  exitApp(): Promise<void>
}
