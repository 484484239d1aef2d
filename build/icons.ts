import { createRequire } from 'node:module'
import type { Plugin } from 'vite'

const { icons } = createRequire(import.meta.url)('@iconify-json/tabler/icons.json') as { icons: Record<string, { body: string }> }

/** What src/kit/icons.ts says once for all. */
const usual = / (fill="none"|stroke="currentColor"|stroke-line(cap|join)="round"|stroke-width="2")/g

function drawingOf(name: string) {
  const body = icons[name]?.body
  if (!body) throw new Error(`There is no icon "${name}"`)
  return body.includes('stroke=') ? body.replace(usual, '').replace(/^<g>(.*)<\/g>$/, '$1') : `<g stroke="none">${body}</g>`
}

/** The call that a script needs for the icons whose classes it names. */
export function iconsCall(code: string) {
  const names = new Set([...code.matchAll(/icon-\[tabler--([\w-]+)\]/g)].map(([, name]) => name!))
  return names.size ? `addIcons(${JSON.stringify(Object.fromEntries([...names].map(name => [name, drawingOf(name)])))})` : undefined
}

/** Each script brings its own icons, so that no stylesheet carries those of all pages. */
export const ownIcons = (): Plugin => ({
  name: 'own-icons',
  enforce: 'post',
  transform: {
    filter: { id: { include: /\/src\/.*\.(ts|vue)($|\?)/, exclude: /node_modules|type=style/ }, code: 'icon-[' },
    handler(code) {
      const call = iconsCall(code)
      return call && { code: `${code}\nimport { addIcons } from '@/kit/icons'\n${call}`, map: null }
    },
  },
})
