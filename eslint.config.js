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

/** A service's fields begin with a capital. A flag that is false may have been told. */
const isField = '.name=/^(?!Is|Has|NaN)[A-Z][a-z]/'
const field = side => `:matches(${['', '.property', '.expression.property'].map(at => `[${side}${at}${isField}]`).join()})`

/** Some services write every field of a record, and what they lack as an empty text, list or record, which "??" takes for told. */
const eitherField = {
  selector: `LogicalExpression[operator="??"]${field('left')}:matches(${field('right')}, [right.type="ConditionalExpression"])`,
  message: 'The first may come empty beside the other: write "||", or "filled(…) ??" for a list or record.',
}

const isId = side => `:matches(${['', '.property', '.expression.property'].map(at => `[${side}${at}.name=/^id$|I[dD]$/]`).join()})`
const bareIds = {
  selector: `BinaryExpression[operator=/^[!=]==$/]${isId('left')}${isId('right')}`,
  message: 'One call may write an id as a number, the next as a text: isSameId(one, other).',
}

const bareReasons = {
  selector: 'CallExpression[callee.name=/^(Toast|toastIt)$/] '
    + ':matches(Identifier[name="Msg"], MemberExpression[property.name="message"])'
    + ':not(CallExpression > LogicalExpression[operator="||"] *)',
  message: 'A refusal may give no reason, and this would say nothing: tellRefusal(reply), or "||" with a text.',
}

const ofTap = 'Safari does this only at a tap that has waited for nothing: let "phone" or kit/phone/atTap see to it.'
const tapDeeds = [
  ...['clipboard', 'share'].map(property => ({ object: 'navigator', property })),
  ...['window', 'globalThis'].map(object => ({ object, property: 'open' })),
  ...['execCommand', 'showPicker', 'requestFullscreen', 'click', 'play'].map(property => ({ property })),
].map(deed => ({ ...deed, message: ofTap }))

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
    rules: {
      'no-restricted-syntax': ['error', fromRoot, eitherField, bareIds, bareReasons],
      'vue/no-restricted-syntax': ['error', fromRoot, eitherField, bareIds, bareReasons],
    },
  },
  { files: ['src/**/*.vue'], rules: { 'no-restricted-syntax': ['error', fromRoot, eitherField, bareIds, bareReasons, readOnce] } },
  // Their ids are the app's own, or a test's.
  { files: ['src/kit/**', 'src/**/*.test.ts'], rules: { 'no-restricted-syntax': ['error', fromRoot, eitherField] } },
  {
    // A day or a time that a page reckons by itself is that of the phone's zone, and wrong wherever that is not China's.
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/**/*.test.ts', 'src/common/clock.ts', 'src/common/calendar/chinaTime.ts'],
    rules: {
      'no-restricted-globals': ['error', {
        name: 'Date',
        message: 'Use currentTime(), currentDay() and asTime(…) of common/calendar/date, or stamp() of common/clock for a span.',
      }, { name: 'open', message: ofTap }],
      '@typescript-eslint/no-restricted-imports': ['error', {
        name: 'dayjs',
        message: 'Use currentTime(), currentDay() and asTime(…) of common/calendar/date.',
      }],
    },
  }, {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/kit/phone/**', 'src/**/*.test.ts'],
    rules: { 'no-restricted-properties': ['error', ...tapDeeds] },
  },
)
