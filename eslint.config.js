/*
 * Lints the project's TypeScript and templates. Blocks apply from top to bottom, and where several
 * match a file, the last one to set a rule wins: the broad sets come first, the exceptions for
 * specs and the stricter rules of src/app after them. The processor cuts inline templates out of
 * their components, so that they meet the same rules as .html files.
 */
import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

import { borders } from './scripts/borders.js';

const LOADED_WITH_THE_PAGE = [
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
];

/**
 * The last no-restricted-imports replaces the earlier one for models/ and domain/ and adds nothing
 * to it; its pattern covers both modules of the list above.
 */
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
  {
    files: ['src/app/**/*.ts'],
    plugins: { app: { rules: { borders } } },
    rules: {
      'app/borders': 'error',
      'no-restricted-imports': ['error', { paths: LOADED_WITH_THE_PAGE }],
    },
  },
  {
    files: ['src/app/models/**/*.ts', 'src/app/domain/**/*.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        { patterns: [{ regex: '^(@angular|@ionic)', message: 'Plain records and functions stand here.' }] },
      ],
    },
  },
);
