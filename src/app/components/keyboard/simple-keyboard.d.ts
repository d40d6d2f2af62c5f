/** The widget without code for old browsers: a module, as the build likes them, but without types of its own. */
declare module 'simple-keyboard/build/index.modern.esm.js' {
  export { default } from 'simple-keyboard';
}
