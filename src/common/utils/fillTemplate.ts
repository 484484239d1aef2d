import type { TextTemplate } from '@/common/endpoints/hotel/rooms'

const escaped = (text: string) => text.replace(/[&<>"']/g, mark => `&#${mark.charCodeAt(0)};`)

/** The template's markup with its values in their places, marked and as text. */
export const fillTemplate = (template: TextTemplate = {}) => (template.Temp ?? '').replace(/\$\{([^}]*)\}/g, (_, name: string) => {
  const value = Object.hasOwn(template, name) && template[name]
  return value ? `<span style="color:var(--color-price);font-weight:500">${escaped(String(value))}</span>` : ''
})
