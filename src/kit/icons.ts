const known = new Set<string>()
let sheet: CSSStyleSheet | undefined

/** Before all others, so that utilities may size or hide an icon. */
function createSheet() {
  const style = document.createElement('style')
  document.head.prepend(style)
  return style.sheet!
}

const pen = 'fill="none" stroke="#000" stroke-linecap="round" stroke-linejoin="round" stroke-width="2"'

/** Gives these icons their classes. The build calls it from every script that names one (build/icons.ts). */
export function addIcons(drawings: Record<string, string>) {
  for (const [name, drawing] of Object.entries(drawings)) {
    if (known.has(name)) continue
    known.add(name)
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" width="24" height="24" ${pen}>${drawing}</svg>`
    const mask = `url("data:image/svg+xml,${encodeURIComponent(svg)}") 0 0 / 100% 100% no-repeat`
    ;(sheet ??= createSheet()).insertRule(`.icon-\\[tabler--${name}\\] {
      display: inline-block; width: 1em; height: 1em; background-color: currentColor; -webkit-mask: ${mask}; mask: ${mask}
    }`, 0)
  }
}
