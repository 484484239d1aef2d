import type { Plugin } from 'vite'
import { firstPages, homes, routes } from '../src/routes.ts'

const fileOf = (path: string) => `/src/${path}.vue`
const loadersOf = (paths: string[]) => `{ ${paths.map(path => `'${path}': () => import('${fileOf(path)}')`).join(', ')} }`

const modules: Record<string, string> = {
  'virtual:firstPages': `${firstPages.map((path, index) => `import * as page${index} from '${fileOf(path)}'`).join('\n')}
    export const firstPages = { ${firstPages.map((path, index) => `'${path}': page${index}`).join(', ')} }
    export const homes = ${loadersOf(homes)}`,
  'virtual:pages': `export default ${loadersOf(Object.keys(routes).filter(path => !firstPages.includes(path)))}`,
}

/** Gives the loaders of the routes, each of which has its file at its own path under src/. */
export const pages = (): Plugin => ({
  name: 'pages',
  resolveId: source => (source in modules ? `\0${source}` : undefined),
  load: source => modules[source.slice(1)],
})
