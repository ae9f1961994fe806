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
      // A page is named after its route, and an input that may be left out says so in its type.
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // Inputs that are sent on bear the name of their wire field.
      'vue/prop-name-casing': 'off',
      'vue/no-v-html': 'error',
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      // The type check finds these, and knows better which are meant.
      '@typescript-eslint/no-unused-vars': 'off',
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'always' }],
    },
  },
  {
    // The one place that may set HTML: it cleans it first.
    files: ['src/components/RichText.vue'],
    rules: { 'vue/no-v-html': 'off' },
  },
  {
    // Drawings: their paths are as long as they are.
    files: ['backend/pictures/**'],
    rules: { '@stylistic/max-len': 'off' },
  },
)
