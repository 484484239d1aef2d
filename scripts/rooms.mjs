import { dirname, relative, resolve } from 'node:path'

const root = resolve(import.meta.dirname, '..')

/** The layers of src/; each may import from itself and from those below it. */
const floors = [
  { name: 'kit', path: /^src\/kit\// },
  { name: 'common', path: /^src\/(common\/|routes\b)/ },
  { name: 'mixins and components', path: /^src\/(mixins|components|componentsV3)\// },
  { name: 'pages', path: /^src\/(pages|hybrid)\// },
  { name: 'the app itself', path: /^src\// },
]
const floorOf = file => floors.findIndex(({ path }) => path.test(file))

const isTest = file => file.endsWith('.test.ts')
const isWithin = (folder, other) => `${folder}/`.startsWith(`${other}/`)

/** Why one file may not import another; undefined when it may. */
export function objection(from, to) {
  const floor = floorOf(from)
  const target = floorOf(to)

  if (from.startsWith('service/') && target >= 0) {
    if (/^src\/common\/(endpoints\/|endpoint\b)/.test(to)) return
    if ((isTest(from) || from === 'service/testing.ts') && target <= 1) return
    return 'service/ takes only endpoints from src/'
  }
  if (floor < 0) return
  if (to.startsWith('service/')) return isTest(from) ? undefined : 'Only tests use the travel service'
  if (target > floor) return `Calls go one way: ${floors[floor].name} may not use ${floors[target].name}`
  if (floors[floor].name === 'pages' && target === floor) {
    const [own, other] = [dirname(from), dirname(to)]
    if (!isWithin(own, other) && !isWithin(other, own)) return 'What two pages share belongs to neither: move it to mixins or components'
  }
}

/** The lint rule that enforces the layers ("rooms") of ARCHITECTURE.md. */
export const rooms = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const from = relative(root, context.filename)
    function check({ source }) {
      const name = source?.value ?? source?.literal?.value
      if (typeof name !== 'string' || !/^([@~]\/|\.)/.test(name)) return
      const to = relative(root, /^[@~]\//.test(name) ? resolve(root, 'src', name.slice(2)) : resolve(dirname(context.filename), name))
      const message = objection(from, to)
      if (message) context.report({ node: source, message })
    }
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
      TSImportType: check,
    }
  },
}
