import stylistic from '@stylistic/eslint-plugin'
import vue from 'eslint-plugin-vue'
import { defineConfig } from 'eslint/config'
import ts from 'typescript-eslint'
import { rooms } from './scripts/rooms.mjs'

/** The build mends only what stands in the `src` of an `<img>`. */
const fromRoot = {
  selector: ':matches(Literal[value=/^\\u002Fstatic/], TemplateElement[value.raw=/^\\u002Fstatic/])',
  message: 'The app may lie under any path: write "./static/…".',
}

/** What the enterprise allows may come, or change, while a part stands. */
const readOnce = {
  selector: 'Program > VariableDeclaration MemberExpression[object.callee.name=/^use\\w+Store$/]:not(:function *)',
  message: 'This reads the store once: write computed(() => …).',
}

export default defineConfig(
  { ignores: ['dist/', '.cache/', 'android/', 'ios/', 'test-results/', 'src/components.d.ts'] },
  ts.configs.recommended,
  vue.configs['flat/essential'],
  stylistic.configs.customize(),
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    plugins: { app: { rules: { rooms } } },
    rules: {
      'app/rooms': 'error',
      'eqeqeq': ['error', 'always', { null: 'ignore' }],
      '@typescript-eslint/no-unused-vars': ['error', { ignoreRestSiblings: true, argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@stylistic/list-style': 'off',
      '@stylistic/max-len': ['error', { code: 140 }],
      '@stylistic/max-statements-per-line': 'off',
      '@stylistic/no-mixed-operators': 'off',
      'vue/multi-word-component-names': 'off',
      // A page hands its record to its parts, which write into it.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    rules: { 'no-restricted-syntax': ['error', fromRoot], 'vue/no-restricted-syntax': ['error', fromRoot] },
  },
  { files: ['src/**/*.vue'], rules: { 'no-restricted-syntax': ['error', fromRoot, readOnce] } },
  {
    // A day or a time that a page reckons by itself is that of the phone's zone, and wrong wherever that is not China's.
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/**/*.test.ts', 'src/common/clock.ts', 'src/common/calendar/chinaTime.ts'],
    rules: {
      'no-restricted-globals': ['error', {
        name: 'Date',
        message: 'Use currentTime(), currentDay() and asTime(…) of common/calendar/date, or stamp() of common/clock for a span.',
      }],
      '@typescript-eslint/no-restricted-imports': ['error', {
        name: 'dayjs',
        message: 'Use currentTime(), currentDay() and asTime(…) of common/calendar/date.',
      }],
    },
  },
)
