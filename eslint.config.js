import prettier from 'eslint-config-prettier'
import perfectionist from 'eslint-plugin-perfectionist'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import ts from 'typescript-eslint'

/** The folders of src/, lowest first: each may import from itself and from those before it. */
const LAYERS = ['platform', 'store', 'utils', 'analytics', 'api', 'app', 'composables', 'components', 'pages']

/** The same for the rooms of src/components/. One that isn't listed stands above them all. */
const ROOMS = [
  'kit',
  'bars',
  'prices',
  'member',
  'sharing',
  'web-page',
  'customer-service',
  'map',
  'car-parks',
  'addresses',
  'invoices',
  'photo-search',
  'adverts',
  'payment',
  'bank-card',
  'coupons',
  'appraisals',
  'goods',
  'points',
  'feed',
  'pop-ups',
  'games',
  'paradise',
  'blocks',
  'designed',
  'checkout',
  'goods-sku',
  'goods-detail',
  'cart',
]

const restrictImports = (folder, patterns) => ({
  files: [`src/${folder}/**`],
  ignores: ['**/*.test.ts'],
  rules: { '@typescript-eslint/no-restricted-imports': ['error', { patterns }] },
})

const layersAbove = (layer) =>
  LAYERS.slice(LAYERS.indexOf(layer) + 1).map((upper) => ({
    group: [`@/${upper}/*`],
    message: `src/${layer}/ lies below src/${upper}/.`,
    allowTypeImports: true,
  }))

const layers = LAYERS.map((layer) => restrictImports(layer, layersAbove(layer)))

const rooms = ROOMS.map((room, height) =>
  restrictImports(`components/${room}`, [
    ...layersAbove('components'),
    {
      group: ['@/components/*', ...ROOMS.slice(0, height + 1).map((lower) => `!@/components/${lower}`)],
      message: `The room ${room} lies below this one (ROOMS in eslint.config.js).`,
    },
  ]),
)

/** Only the platform layer touches the browser. */
const browser = {
  files: ['src/**'],
  ignores: ['src/platform/**', '**/*.test.ts'],
  rules: {
    'no-restricted-globals': [
      'error',
      ...[
        'window',
        'document',
        'localStorage',
        'sessionStorage',
        'fetch',
        'location',
        'history',
        'navigator',
      ],
    ],
  },
}

/** The phone may be abroad, where these name another day or hour than the stores have. */
const storeDays = {
  files: ['src/**', 'demo/**'],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-properties': [
      'error',
      ...['getFullYear', 'getMonth', 'getDate', 'getDay', 'getHours'].map((property) => ({
        property,
        message: 'storeTime() of src/utils/date.ts has the day of the stores.',
      })),
    ],
  },
}

/** The compiler knows these, and Chrome 99 doesn't. */
const LATER = 'toReversed|toSorted|toSpliced|with|throwIfAborted|checkVisibility'

const olderWebViews = {
  files: ['src/**'],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-syntax': [
      'error',
      {
        selector: `MemberExpression[property.name=/^(${LATER})$/]`,
        message: 'Phones with Chrome 99 lack this.',
      },
    ],
  },
}

/**
 * A promise that nobody awaits hides its failure; `void` says that it may. This rule and the next need all types, which takes
 * minutes, so only `.ci/run` asks for them.
 */
const promises = {
  files: ['src/**/*.{ts,vue}'],
  languageOptions: { parserOptions: { project: './tsconfig.json', extraFileExtensions: ['.vue'] } },
  rules: { '@typescript-eslint/no-floating-promises': 'error' },
}

/**
 * Some refusals resolve. The type check keeps their data from passing for an answer. This finds where nobody reads the response
 * at all, so that they would count as a success.
 */
export const unreadResponse = {
  create(context) {
    const { program, getTypeAtLocation } = context.sourceCode.parserServices
    const checker = program.getTypeChecker()

    function check(node) {
      if (!/\b(ApiResult|Refusal)\b/.test(checker.typeToString(getTypeAtLocation(node)))) return
      context.report({ node, message: 'Pass the response through `unwrap`: it may be a refusal.' })
    }

    return {
      'ExpressionStatement > AwaitExpression': check,
      // `save().then(() => …)`
      'CallExpression[callee.property.name="then"][arguments.0.params.length=0] > MemberExpression > .object':
        check,
    }
  },
}

const responses = {
  files: ['src/**/*.{ts,vue}'],
  ignores: ['**/*.test.ts'],
  plugins: { api: { rules: { 'unread-response': unreadResponse } } },
  rules: { 'api/unread-response': 'error' },
}

/** Component files are PascalCase; a page's file has the name of its route. */
const pascalCaseFile = {
  create: (context) => ({
    Program(node) {
      if (/[\\/][A-Z][A-Za-z0-9]*\.vue$/.test(context.filename)) return
      context.report({ node, message: "A component's file name is PascalCase." })
    },
  }),
}

const componentFiles = {
  files: ['src/**/*.vue'],
  ignores: ['src/pages/**/*.vue', '!src/pages/**/components/**/*.vue'],
  plugins: { shop: { rules: { 'pascal-case-file': pascalCaseFile } } },
  rules: { 'shop/pascal-case-file': 'error' },
}

/** Packages, the project's folders from the top, then neighbours. Imports for their effect, such as styles, stay put. */
const importOrder = {
  plugins: { perfectionist },
  rules: {
    'perfectionist/sort-imports': [
      'error',
      {
        groups: [['builtin', 'external'], 'internal', 'parent', ['sibling', 'index']],
        internalPattern: ['^@/', '^@demo/'],
        newlinesBetween: 0,
      },
    ],
  },
}

export default defineConfig(
  globalIgnores(['dist', 'android', 'ios', 'public']),
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    rules: {
      // vue-tsc checks names and types, templates included.
      'no-undef': 'off',
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'with-single-extends' }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // A page is always called index, and designed blocks have the names of the server's records.
      'vue/multi-word-component-names': 'off',
      'vue/component-definition-name-casing': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-template-shadow': 'off',
    },
  },
  ...layers,
  ...rooms,
  browser,
  storeDays,
  olderWebViews,
  ...(process.env.LINT_PROMISES ? [promises, responses] : []),
  componentFiles,
  importOrder,
  prettier,
)
