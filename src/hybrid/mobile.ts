/** A number of a mobile phone on the mainland. */
export const checkMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** The phone's system, by the name that the browser gives itself. */
export function GetMobileType(userAgent = navigator.userAgent): 'iphone' | 'android' | '' {
  if (/\(i[^)]*CPU[^)]*Mac OS X/.test(userAgent)) return 'iphone'
  return /Android|Linux/.test(userAgent) ? 'android' : ''
}
