/** A message as plain lines: `<br>`, paragraphs and small headings break the line, and nothing in it counts as markup. */
export function plainText(message: string): string {
  return message
    .replace(/<br\s*\/?>|<\/p>|<h6>/gi, '\n')
    .replace(/<p>|<\/h6>/gi, '')
    .trim();
}

/** Logistics writes its remarks in an editor. Nothing of them is run or loaded here. */
export const withoutMarkup = (html: string): string =>
  new DOMParser().parseFromString(plainText(html), 'text/html').body.textContent.trim();
