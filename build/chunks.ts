import type { Plugin, Rolldown } from 'vite'
import { homes } from '../src/routes.ts'
import { webPages } from './webPages.ts'

/** What so many pages and late parts use is fetched once for all of them, rather than as dozens of tiny files. */
const manyUsers = 30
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
  if (/\/src\/(pageTable|pickers)\.ts$|^\0virtual:pages$/.test(id)) return 'shared'
  if (id.endsWith('.html')) return null
  const users = usersOf(id, context)
  const placesIn = (files: string[]) => files.flatMap((file, place) => users.some(user => user.endsWith(file)) ? [place] : [])
  if (users.some(user => user.endsWith('/index.html') && !isWebPage(user))) {
    return usersOf(id, context, true).some(isWebPage) ? ['ground', ...placesIn(webPages)].join('-') : 'app'
  }
  const needing = placesIn(homes.map(home => `/src/${home}.vue`))
  if (users.length < manyUsers && needing.length < manyHomes) return null
  // Apart from the rest, so that a page of the web view fetches only its own.
  return ['shared', ...placesIn(webPages).map(place => `web${place}`), ...needing].join('-')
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

/** What a file imports by itself is there before it can import anything late, so its preload lists need not name that again. */
export function shortPreloads() {
  let bundle: Rolldown.OutputBundle = {}
  const known = new Map<string, Set<string>>()
  function loadedWith(file: string) {
    const loaded = known.get(file) ?? new Set([file])
    if (known.has(file)) return loaded
    known.set(file, loaded)
    for (const other of loaded) {
      const chunk = bundle[other]
      if (chunk?.type === 'chunk') chunk.imports.forEach(next => loaded.add(next))
    }
    return loaded
  }
  return {
    resolveDependencies(_: string, files: string[], { hostId }: { hostId: string }) {
      return files.filter(file => !loadedWith(hostId).has(file))
    },
    plugin: {
      name: 'short-preloads',
      generateBundle: {
        order: 'pre',
        handler: (_, files) => {
          bundle = files
          known.clear()
        },
      },
    } satisfies Plugin,
  }
}
