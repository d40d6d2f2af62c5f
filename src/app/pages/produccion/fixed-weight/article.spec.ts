/*
 * Checks that broken, empty or code-less JSON yields no article.
 */
import { expect, it } from 'vitest';

import { articleOf } from './article';

it.each(['{"codigo":"25"', 'null', '25', '{}', null])('no article is read from %s', (json) => {
  expect(articleOf(json)).toBeUndefined();
});
