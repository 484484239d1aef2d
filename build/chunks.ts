import type { Plugin, Rolldown } from 'vite'
import { homes } from '../src/routes.ts'
import { webPages } from './webPages.ts'

/** What so many pages and late parts use is fetched once for all of them, rather than as dozens of tiny files. */
const manyUsers = 35
/** So is what most homes need: nearly every member has it before he opens another page. */
const manyHomes = 3

/** The entries and late imports that load a module; with `isLate`, also those that may come to load it. */
function usersOf(id: string, context: Rolldown.ChunkingContext, isLate = false) {
  const users: string[] = []
  const reached = new Set([id])
  for (const module of reached) {
    const { importers, dynamicImporters, isEntry } = context.getModuleInfo(module)!
    if (isEntry || dynamicImporters.length) users.push(module)
    for (const importer of isLate ? [...importers, ...dynamicImporters] : importers) reached.add(importer)
  }
  return users
}

const isWebPage = (user: string) => user.includes('/hybrid/html/')

function fileOf(id: string, context: Rolldown.ChunkingContext) {
  if (id.endsWith('/src/pageTable.ts') || id === '\0virtual:pages') return 'shared'
  if (id.endsWith('.html')) return null
  const users = usersOf(id, context)
  const placesIn = (files: string[]) => files.flatMap((file, place) => users.some(user => user.endsWith(file)) ? [place] : [])
  if (users.some(user => user.endsWith('/index.html') && !isWebPage(user))) {
    return usersOf(id, context, true).some(isWebPage) ? ['ground', ...placesIn(webPages)].join('-') : 'app'
  }
  const needing = placesIn(homes.map(home => `/src/${home}.vue`))
  if (users.some(isWebPage) || (users.length < manyUsers && needing.length < manyHomes)) return null
  return ['shared', ...needing].join('-')
}

/**
 * Gathers what most pages use into a few files: one for each set of first screens that needs it, so that none of these loads
 * more than its own. A module is needed wherever its importer is, so the files cannot import each other in a circle.
 */
export const sharedChunks: Rolldown.CodeSplittingGroup = { debugName: 'shared', name: fileOf, includeDependenciesRecursively: false }

/** Lets the browser compile the first screen's scripts while they arrive, beside the main thread, rather than on it at each first call. */
export const compileAhead = (): Plugin => ({
  name: 'compile-ahead',
  // The hint must be a script's first line, and Vite puts its preload list there late.
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === 'chunk' && /^(app$|ground)/.test(file.name)) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
})
