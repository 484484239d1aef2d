import type { Plugin } from 'postcss'

const className = String.raw`\.(?:\\.|[\w-])+`
const anyBelow = new RegExp(String.raw`^:is\((${className}[\s>]+\*)\)`)
const allButLast = new RegExp(String.raw`^:where\((${className})\s*>\s*(:not\(:last-child\))\)$`)

/** The same elements at the same weight, with the ancestor's class outside the brackets. */
export const unwrapped = (selector: string) => selector.replace(anyBelow, '$1').replace(allButLast, ':where($1)>:where($2)')

/**
 * Tailwind wraps the selectors of `*:`, `space-` and `divide-` whole, and a browser then tries each of them on every element.
 * Unwrapped, it skips those whose ancestor is not there.
 */
export const quickSelectors = (): Plugin => ({
  postcssPlugin: 'quick-selectors',
  Rule(rule) {
    if (/:(is|where)\(\./.test(rule.selector)) rule.selectors = rule.selectors.map(unwrapped)
  },
})
