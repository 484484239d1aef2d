/** A landscape to stand for a photo. */
export function picture(hue: number) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 702 240" preserveAspectRatio="xMidYMid slice">
    <rect width="702" height="240" fill="hsl(${hue} 80% 80%)"/>
    <path d="M0 240 200 90l120 80 130-110 252 180Z" fill="hsl(${hue} 60% 60%)"/>
  </svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}
