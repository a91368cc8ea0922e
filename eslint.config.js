import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/** The engine's rooms, from the ground up: each uses only those before it. */
const rooms = ['document', 'ui', 'service', 'card', 'list', 'details', 'form']
const restOn = (room, index) => ({
  files: [`src/lib/${room}/**`],
  rules: {
    'no-restricted-imports': ['error', { patterns: rooms.slice(index + 1).map(above => `../${above}/*`) }],
  },
})

export default ts.config(
  { ignores: ['dist', 'build', 'packages', '.local'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    rules: {
      // Records come from servers, with whatever members they have.
      '@typescript-eslint/no-explicit-any': 'off',
      'no-console': ['error', { allow: ['debug', 'warn', 'error'] }],
      // A screen's file is called what the screen is called.
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // What isn't imported isn't drawn, without a word.
      'vue/no-undef-components': 'error',
      // Screens come and go in any order, and none may change how another looks. What several share stands in style.css.
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
    },
  },
  { files: ['scripts/**', 'server/**'], rules: { 'no-console': 'off' } },
  ...rooms.map(restOn),
  prettier,
)
