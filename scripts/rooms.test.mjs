import { Linter } from 'eslint'
import { expect, test } from 'vitest'
import { rooms } from './rooms.mjs'

const linter = new Linter({ cwd: `${import.meta.dirname}/..` })
const config = { files: ['**'], plugins: { app: { rules: { rooms } } }, rules: { 'app/rooms': 'error' } }
const isAllowed = (file, line) => !linter.verify(line, config, { filename: `${import.meta.dirname}/../${file}` }).length

test.each([
  ['src/pages/hotel/list/list.ts', `import { x } from '@/mixins/search'`],
  ['src/pages/hotel/list/list.ts', `import x from './parts/Row.vue'`],
  ['src/mixins/search.ts', `import x from '@/components/Row.vue'`],
  ['src/common/sensors.ts', `import { routes } from '../routes'`],
  ['src/main.ts', `import('./pages/index/index.vue')`],
  ['src/pages/hotel/list/list.test.ts', `import { startService } from '../../../../service/testing'`],
  ['service/hotels.ts', `import { x } from '../src/common/endpoints/hotel'`],
  ['service/testing.ts', `import { carrier } from '../src/kit/http'`],
  ['e2e/login.test.ts', `import { x } from '../src/common/members/login'`],
])('%s may %s', (file, line) => expect(isAllowed(file, line)).toBe(true))

test.each([
  ['src/kit/page.ts', `import { x } from '@/common/settings'`],
  ['src/common/app.ts', `export { x } from '../mixins/start'`],
  ['src/components/Row.ts', `export * from '~/pages/hotel/list/rows'`],
  ['src/mixins/search.ts', `const x = () => import('@/pages/hotel/list/list.vue')`],
  ['src/pages/hotel/list/list.ts', `import { x } from '../detail/detail'`],
  ['src/common/request.ts', `import { x } from '../../service/testing'`],
  ['service/hotels.ts', `import { x } from '../src/common/settings'`],
])('%s may not %s', (file, line) => expect(isAllowed(file, line)).toBe(false))
