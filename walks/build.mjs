// Builds the app and its travel service into a cache folder, once for each state of their sources.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync } from 'node:fs'
import { createRequire } from 'node:module'
import { tmpdir, userInfo } from 'node:os'
import { basename, join, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'

const project = resolve(import.meta.dirname, '..')
const own = join(import.meta.dirname, 'app')
const cache = join(tmpdir(), `walks-${userInfo().username}`)

/** Pages of the web view, by their addresses, with their folders. */
const webPages = { tc_car: 'car' }

const filesUnder = folder => readdirSync(folder, { recursive: true, withFileTypes: true })
  .filter(file => file.isFile()).map(file => join(file.parentPath ?? file.path, file.name)).sort()

function stateOf() {
  const folders = [...['src', 'service', 'build'].map(part => join(project, part)), own]
  const files = [...folders.flatMap(filesUnder), join(project, 'package-lock.json'), import.meta.filename]
  const hash = createHash('sha1').update(project)
  for (const file of files) hash.update(basename(file)).update(readFileSync(file))
  return hash.digest('hex').slice(0, 12)
}

/** The tool's files stand in for files of the app, or beside them, so that their imports are resolved there. */
const standIns = files => ({
  name: 'stand-ins',
  enforce: 'pre',
  resolveId(source) {
    if (/\.css(\?.*)?$/.test(source)) return '\0nothing.js'
    // It needs a whole browser.
    if (source === 'dompurify') return '\0purifier.js'
    const name = Object.keys(files).find(name => source === name || source.endsWith(`/${name}`))
    return name && join(project, files[name].at)
  },
  load(id) {
    if (id === '\0nothing.js') return 'export default ""'
    if (id === '\0purifier.js') return 'export default () => ({ addHook() {}, sanitize: markup => markup })'
    const file = Object.values(files).find(({ at }) => id === join(project, at))
    return file && readFileSync(join(own, file.own), 'utf8')
  },
})

async function build(folder) {
  const resolveIn = createRequire(join(project, 'package.json')).resolve
  const load = name => import(pathToFileURL(resolveIn(name)))
  const { build, runnerImport } = await load('vite')
  const ofProject = async file => (await runnerImport(join(project, file), { configFile: false, envDir: false, logLevel: 'error' })).module
  const [{ default: vue }, { pages }, { components }]
    = [await load('@vitejs/plugin-vue'), await ofProject('build/pages.ts'), await ofProject('build/components.ts')]
  const common = {
    configFile: false, root: project, envDir: false, logLevel: 'error', mode: 'test', resolve: { alias: { '@': join(project, 'src') } },
  }
  const define = {
    '__VUE_OPTIONS_API__': 'false', '__VUE_PROD_DEVTOOLS__': 'false', '__VUE_PROD_HYDRATION_MISMATCH_DETAILS__': 'false',
    'process.env.NODE_ENV': '"production"',
  }
  const output = { emptyOutDir: false, minify: false, copyPublicDir: false, outDir: folder, reportCompressedSize: false }
  const drawnMap = { own: 'drawnMap.ts', at: 'src/components/map/walkMap.ts' }
  const program = (entry, name, files, ...plugins) => build({
    ...common,
    plugins: [
      standIns({ ...files, drawnMap }), vue(), ...plugins,
      // The other one writes the names of the components into the project.
      components().flat().filter(({ name }) => name !== 'component-names'),
    ],
    define,
    build: {
      ...output, target: 'esnext', modulePreload: false,
      lib: { entry, formats: ['iife'], name: 'App', fileName: () => `${name}.js` },
      rolldownOptions: { external: 'vue', output: { codeSplitting: false, globals: { vue: 'Vue' } } },
    },
  })
  await program('walk', 'app', {
    walk: { own: 'main.ts', at: 'src/walk.ts' },
    walkStart: { own: 'start.ts', at: 'src/walkStart.ts' },
    pageLoader: { own: 'pageLoader.ts', at: 'src/walkPageLoader.ts' },
  }, pages())
  for (const [name, folder] of Object.entries(webPages)) await program(join(project, `src/hybrid/${folder}/main.ts`), name)
  // It outlives the starts of the app: evaluated anew, its classes would each time be others, and never become fast.
  await build({
    ...common, define,
    build: {
      ...output, target: 'esnext',
      lib: { entry: resolveIn('vue/dist/vue.runtime.esm-bundler.js'), formats: ['iife'], name: 'Vue', fileName: () => 'vue.js' },
    },
  })
  await build({
    ...common,
    plugins: [standIns({ walkService: { own: 'service.ts', at: 'service/walkService.ts' } })],
    ssr: { noExternal: true },
    build: {
      ...output, target: 'node20', ssr: 'walkService',
      rolldownOptions: { output: { codeSplitting: false, entryFileNames: 'service.mjs' } },
    },
  })
}

/** Gives the folder with `app.js`, the web pages' scripts and `service.mjs`. */
export async function built() {
  mkdirSync(cache, { recursive: true })
  const folder = join(cache, stateOf())
  if (existsSync(folder)) return folder
  console.error('Building the app …')
  // Whoever is interrupted, or builds at the same time, leaves no half of it.
  const half = `${folder}.${process.pid}`
  await build(half)
  try { renameSync(half, folder) }
  catch { rmSync(half, { recursive: true }) }
  return folder
}
