/** Rows of keys from top to bottom. A name in braces is a key that does something else than write itself. */
interface KeyboardLayout {
  [name: string]: string[];
  default: string[];
  shift: string[];
}

export const TEXT_LAYOUT: KeyboardLayout = {
  default: [
    "| 1 2 3 4 5 6 7 8 9 0 ' ¿ {bksp}",
    '{tab} q w e r t y u i o p \u0301 +',
    '{lock} a s d f g h j k l ñ { } {enter}',
    '{shift} < z x c v b n m , . - {shift}',
    '.com @ {space}',
  ],
  shift: [
    '° ! " # $ % & / ( ) = ? ¡ {bksp}',
    '{tab} Q W E R T Y U I O P \u0308 *',
    '{lock} A S D F G H J K L Ñ [ ] {enter}',
    '{shift} > Z X C V B N M ; : _ {shift}',
    '.com @ {space}',
  ],
};

export const NUMERIC_LAYOUT: KeyboardLayout = {
  default: ['1 2 3', '4 5 6', '7 8 9', '{shift} 0 .', '{bksp}'],
  shift: ['! / #', '$ % ^', '& * (', '{shift} ) +', '{bksp}'],
};

/** The same for a field that leads to the next one. */
export const ROW_LAYOUT: KeyboardLayout = {
  default: [...NUMERIC_LAYOUT.default.slice(0, -1), '{bksp} {enter}'],
  shift: [...NUMERIC_LAYOUT.shift.slice(0, -1), '{bksp} {enter}'],
};

const icon = (name: string) => `<svg aria-hidden="true"><use href="assets/icons.svg#${name}"></use></svg>`;

/** What stands on a key where that isn't what it writes. */
export const KEY_FACES: Record<string, string> = {
  '{bksp}': icon('backspace'),
  '{enter}': icon('key-enter'),
  '{lock}': icon('key-caps'),
  '{shift}': icon('key-shift'),
  '{space}': ' ',
  '{tab}': icon('key-tab'),
  '\u0301': '´',
  '\u0308': '¨',
};

/** What a screen reader calls the keys that show an icon or nothing. */
export const KEY_NAMES: Record<string, string> = {
  '{bksp}': 'backspace',
  '{enter}': '< enter',
  '{lock}': 'caps',
  '{shift}': 'shift',
  '{space}': 'space',
  '{tab}': 'tab',
};
