import { expect, test } from 'vitest'
import { iconsCall } from './icons'

test('a script brings each of its icons once, a filled one without an outline; a misspelt one stops the build', () => {
  const call = iconsCall('"icon-[tabler--x] size-4", "icon-[tabler--star-filled]", "icon-[tabler--x]"')!
  expect(JSON.parse(call.slice('addIcons('.length, -1))).toEqual({
    'x': expect.stringMatching(/^<path d="[^"]+"\/>$/),
    'star-filled': expect.stringMatching(/^<g stroke="none"><path fill="currentColor"/),
  })
  expect(() => iconsCall('icon-[tabler--plain]')).toThrow('plain')
})
