/*
 * Builds the lint rules that hold the app to its layers and its wrappers. The layer list yields
 * one import ban per layer through `forbid`, and general rules send navigation and URL parsing to
 * the app's own helpers. Blocks further down then loosen or replace these for the framework, the
 * sandbox, tests and scripts.
 */
import js from '@eslint/js'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

// Imports point one way: each layer may use those behind it, and screens may use each other.
const layers = [['Templates', 'Partials'], ['Application'], ['Data'], ['Platform'], ['Framework'], ['Contract']]
/**
 * Every name in `layers` needs an entry here, or its pattern would begin with the text "undefined"
 * and match no alias.
 */
const aliases = {
  Templates: '#templates',
  Partials: '#partials',
  Application: '#app',
  Data: '#data',
  Platform: '#platform',
  Framework: '#framework',
  Contract: '#contract',
}
/**
 * Bans the named layers both by alias and by path. The patterns follow gitignore syntax, where a
 * leading # starts a comment, hence the backslash. With no names only the vue-router ban remains.
 */
const forbid = (names) => [
  'error',
  {
    patterns: [
      ...(names.length
        ? [
            {
              group: names.flatMap((name) => [`\\${aliases[name]}/**`, `**/${name}/**`]),
              caseSensitive: true,
              message: 'Imports point the other way (see ARCHITECTURE.md).',
            },
          ]
        : []),
      { group: ['vue-router'], message: 'Screens navigate through #framework/navigation.' },
    ],
  },
]
/**
 * Where several blocks match a file, the last one replaces a rule's whole setting, so exceptions
 * must stay below what they loosen. A layer is barred from those before it: `src/Data` is level 2
 * and may not import Templates, Partials or Application.
 */
export default ts.config(
  { ignores: ['dist/', 'node_modules/', 'public/', 'ios/', 'android/', 'test-results/', 'playwright-report/'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  {
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'no-undef': 'off',
      'vue/no-v-html': 'error',
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
      'vue/component-name-in-template-casing': ['error', 'PascalCase', { registeredComponentsOnly: true }],
      'vue/one-component-per-file': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/first-attribute-linebreak': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/attributes-order': 'off',
      'vue/require-default-prop': 'off',
      'no-restricted-globals': [
        'error',
        { name: 'location', message: 'Use #framework/navigation.' },
        { name: 'history', message: 'Use #framework/navigation.' },
      ],
    },
  },
  ...layers.map((names, level) => ({
    files: names.map((name) => `src/${name}/**`),
    rules: { 'no-restricted-imports': forbid(layers.slice(0, level).flat()) },
  })),
  {
    files: ['src/**'],
    rules: {
      'no-restricted-properties': [
        'error',
        ...['canParse', 'parse'].map((property) => ({ object: 'URL', property, message: 'Older iPhones lack it: use parsedAddress.' })),
      ],
    },
  },
  { files: ['src/Framework/**'], rules: { 'no-restricted-globals': 'off' } },
  { files: ['src/Framework/navigation.ts'], rules: { 'no-restricted-imports': 'off' } },
  {
    files: ['sandbox/**'],
    rules: { 'no-restricted-imports': forbid(layers.flat().filter((layer) => layer !== 'Contract')) },
  },
  // The page of samples is a front end of its own, built of the app's parts.
  { files: ['sandbox/samples/**'], rules: { 'no-restricted-imports': forbid([]) } },
  { files: ['tests/**', 'scripts/**', '*.js', '*.ts'], rules: { 'no-restricted-globals': 'off' } },
)
