import type { Plugin } from 'postcss'

/** 750 rpx are the width of the layout; 100 rpx are one rem (see src/styles/main.css). */
const toRem = (value: string) => `${Number(value) / 100}rem`

/** Turns `rpx` into rem. */
export const rpx = (): Plugin => ({
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (declaration.value.includes('rpx'))
      declaration.value = declaration.value.replace(/(-?(?:\d*\.)?\d+)rpx\b/g, (_, value: string) => toRem(value))
  },
})

/** `vh` counts what an iPhone's keyboard and toolbar cover. Shares of the app's height don't. */
export const viewHeight = (): Plugin => ({
  postcssPlugin: 'view-height',
  Declaration(declaration) {
    if (!declaration.value.includes('vh') || declaration.prop === '--view-height') return
    const shareOf = (_: string, share: string) => `calc(var(--view-height) * ${Number(share) / 100})`
    declaration.value = declaration.value.replace(/((?:\d*\.)?\d+)vh\b/g, shareOf)
  },
})

/** The component library is drawn in pixels for a width of 375; its styles give way to ours. */
export const vantStyles = (): Plugin => ({
  postcssPlugin: 'vant-styles',
  Once(root, { AtRule }) {
    if (!root.source?.input.file?.includes('/node_modules/vant/')) return
    root.walkDecls((declaration) => {
      declaration.value = declaration.value.replace(/(-?(?:\d*\.)?\d+)px\b/g, (length, value: string) =>
        Math.abs(Number(value)) > 1 ? toRem(`${Number(value) * 2}`) : length)
    })
    const layer = new AtRule({ name: 'layer', params: 'base', nodes: root.nodes })
    root.removeAll()
    root.append(layer)
  },
})
