/** Matches the Chinese name, the start of the pinyin or English name, or its initials. */
export function isTown(town: { name: string } & ({ pinyin: string } | { english: string }), key: string) {
  const latin = ('pinyin' in town ? town.pinyin : town.english).toLowerCase()
  const initials = latin.split(' ').map(word => word[0]).join('')
  const typed = key.toLowerCase()
  return town.name.includes(key) || latin.replaceAll(' ', '').startsWith(typed.replaceAll(' ', '')) || initials === typed
}
