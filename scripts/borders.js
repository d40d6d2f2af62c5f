// A lint rule for src/app: imports point one way, and a subsystem is one folder below pages/ that no other one opens.
import { dirname, relative, resolve, sep } from 'node:path';

const APP = resolve(import.meta.dirname, '../src/app');
/** From the lowest to the highest: none imports from one above it. The frame (src/app/app.*) stands on top. */
const LAYERS = ['models', 'domain', 'platform', 'services', 'components', 'modal', 'pages'];

const placeOf = (file) => {
  const [layer, subsystem] = relative(APP, file).split(sep);
  return { height: LAYERS.indexOf(layer), layer, subsystem: layer === 'pages' ? subsystem : undefined };
};

export const borders = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      upwards:
        '{{from}} stands below {{to}}: imports point one way, pages → modal → components → services → platform.',
      aside:
        'The subsystem {{from}} opens no file of {{to}}: what both need belongs in a folder beside pages/.',
      frame: 'Only the frame itself imports app.*.',
    },
  },
  create(context) {
    const from = placeOf(context.filename);
    const check = ({ source }) => {
      if (from.height < 0 || typeof source?.value !== 'string' || !source.value.startsWith('.')) return;
      const target = resolve(dirname(context.filename), source.value);
      const to = placeOf(target);
      const report = (messageId, names) => context.report({ node: source, messageId, data: names });
      if (to.height > from.height) report('upwards', { from: from.layer, to: to.layer });
      else if (to.height < 0 && to.layer.startsWith('app.')) report('frame');
      else if (from.subsystem && to.subsystem && from.subsystem !== to.subsystem) {
        report('aside', { from: from.subsystem, to: to.subsystem });
      }
    };
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
    };
  },
};
