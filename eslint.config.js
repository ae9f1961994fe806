import stylistic from '@stylistic/eslint-plugin'
import vue from 'eslint-plugin-vue'
import { defineConfig } from 'eslint/config'
import ts from 'typescript-eslint'

const layoutRules = Object.entries(vue.rules).filter(([, rule]) => rule.meta.type === 'layout')

export default defineConfig(
  { ignores: ['dist', '.cache', 'android', 'ios'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    plugins: { '@stylistic': stylistic },
    rules: {
      ...Object.fromEntries(layoutRules.map(([name]) => [`vue/${name}`, 'off'])),
      '@stylistic/semi': ['error', 'never'],
      '@stylistic/quotes': ['error', 'single', { avoidEscape: true, allowTemplateLiterals: 'always' }],
      '@stylistic/max-len': ['error', { code: 140, ignoreUrls: true, ignoreStrings: true, ignoreTemplateLiterals: true,
        ignoreRegExpLiterals: true }],
      // Pages are named after their routes, and optional props are marked in their types.
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // Props that are passed on to the backend keep the names of their wire fields.
      'vue/prop-name-casing': 'off',
      'vue/no-v-html': 'error',
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      '@typescript-eslint/no-restricted-imports': ['error', { paths: [{
        name: 'vant', allowTypeImports: true, message: "Vant's index loads all controls: import each from 'vant/es/…'.",
      }] }],
      // The type check reports these more accurately.
      '@typescript-eslint/no-unused-vars': 'off',
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'always' }],
    },
  },
  {
    // The only component that may set HTML: it sanitises it first.
    files: ['src/components/RichText.vue'],
    rules: { 'vue/no-v-html': 'off' },
  },
  {
    // SVG path data can't be wrapped sensibly.
    files: ['backend/pictures/**'],
    rules: { '@stylistic/max-len': 'off' },
  },
)
