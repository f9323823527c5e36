/*
 * Lints TypeScript in general, Angular sources and templates, and the direction of imports between
 * the folders under src/app. The borders come from two lists of folder names, which border() turns
 * into one entry for each folder. A later entry replaces the options of an earlier one for the
 * same rule, so the exceptions stand after the general rules.
 */
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

/**
 * Each name is a folder under src/app. It gets its own border and is forbidden to the others: from
 * ptw/, '../eptw/page' is refused.
 */
const features = ['observations', 'eptw', 'incidents', 'accidents', 'checklists', 'dashboards', 'ptw'];
/**
 * Ordered from the bottom up, and the slices below count on it: slice(2) leaves 'ui' and 'shell',
 * which device/ may not import.
 */
const layers = ['core', 'device', 'ui', 'shell'];

/** Files of one folder may not import from the others named. */
const border = (folder, forbidden, message) => ({
  files: [`src/app/${folder}/**/*.ts`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          { regex: `^(\\.\\./)+(${forbidden.join('|')})/`, message },
          { regex: '^@ionic/angular/standalone$', message: 'Import Ionic from @ionic/angular.' },
        ],
      },
    ],
  },
});

/**
 * One folder should match one border only, since a second would replace the first one's patterns
 * instead of adding to them.
 */
export default tseslint.config(
  { ignores: ['dist/', '.angular/', 'data/', 'test-results/', 'playwright-report/', 'android/', 'ios/'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended, ...tseslint.configs.stylistic],
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      '@typescript-eslint/explicit-member-accessibility': ['error', { accessibility: 'no-public' }],
      'no-console': ['error', { allow: ['error', 'warn'] }],
      eqeqeq: 'error',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': [
        'error',
        { type: 'element', prefix: 'app', style: 'kebab-case' },
      ],
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/prefer-on-push-component-change-detection': 'off',
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  { files: ['server/**/*.ts', 'e2e/**/*.ts'], rules: { 'no-console': 'off' } },
  // Imports run one way: feature → ui → device → core. What two features need moves down.
  border('core', [...layers.slice(1), ...features], 'core/ stands on nothing else.'),
  border('device', [...layers.slice(2), ...features], 'device/ stands on core/ alone.'),
  border('ui', ['shell', ...features], 'ui/ stands on device/ and core/ alone.'),
  ...features.map((feature) =>
    border(
      feature,
      ['shell', ...features.filter((other) => other !== feature)],
      'Features do not import each other: what two need moves to ui/ or core/.',
    ),
  ),
);
