import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** What a folder of src/app must not import: the way is pages → modal → components → services → platform. */
const borders = {
  models: ['domain', 'platform', 'services', 'components', 'modal', 'pages'],
  domain: ['platform', 'services', 'components', 'modal', 'pages'],
  platform: ['services', 'components', 'modal', 'pages'],
  services: ['components', 'modal', 'pages'],
  components: ['modal', 'pages'],
  modal: ['pages'],
  pages: [],
};
const withoutFramework = ['models', 'domain'];

const border = (folder, above) => ({
  files: [`src/app/${folder}/**/*.ts`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        paths: [
          {
            name: '@ionic/angular',
            message:
              'Import each piece from its own path (@ionic/angular/ion-button), so that a page loads only what it shows.',
          },
          {
            name: '@angular/common',
            importNames: ['CurrencyPipe', 'DatePipe', 'DecimalPipe', 'PercentPipe'],
            message: 'They weigh on the first screen: use those of components/pipes.',
          },
        ],
        patterns: [
          ...above.map((name) => ({
            regex: `^(\\.\\./)+${name}/`,
            message: `${folder} stand below ${name}: imports point one way, see the README.`,
          })),
          ...(withoutFramework.includes(folder)
            ? [{ regex: '^(@angular|@ionic)', message: `${folder} holds plain records and functions.` }]
            : []),
        ],
      },
    ],
  },
});

export default defineConfig(
  { ignores: ['dist/', '.angular/', '.generated/', 'test-results/', 'src/service-worker.js'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommendedTypeChecked, tseslint.configs.stylisticTypeChecked],
    languageOptions: { parserOptions: { projectService: true } },
    rules: {
      '@typescript-eslint/dot-notation': 'off', // an index signature is read with brackets
      '@typescript-eslint/no-base-to-string': 'off', // what the server sends is text, whatever its type says
      '@typescript-eslint/prefer-nullish-coalescing': 'off', // "" and 0 often stand for nothing here
    },
  },
  {
    files: ['src/app/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
  },
  {
    files: ['src/app/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  {
    // Replies are read as they come.
    files: ['**/*.spec.ts'],
    rules: {
      '@typescript-eslint/no-unsafe-argument': 'off',
      '@typescript-eslint/no-unsafe-assignment': 'off',
      '@typescript-eslint/no-unsafe-call': 'off',
      '@typescript-eslint/no-unsafe-member-access': 'off',
    },
  },
  ...Object.entries(borders).map(([folder, above]) => border(folder, above)),
);
