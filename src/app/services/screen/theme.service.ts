import { Injectable } from '@angular/core';

/** Keeps one class of its kind on the page's body. */
function bodyClass(ending: string): (name: string) => void {
  let current: string | undefined;
  return (name) => {
    if (current) document.body.classList.remove(current);
    current = name + ending;
    document.body.classList.add(current);
  };
}

@Injectable({ providedIn: 'root' })
export class ThemeService {
  private readonly show = bodyClass('-theme');
  /** The theme last asked for: "auto" stays "auto". */
  actualTheme?: string;

  toggleTheme(theme: string): void {
    this.actualTheme = theme;
    this.show(theme === 'auto' ? this.deviceTheme() : theme);
  }

  private deviceTheme(): string {
    return window.matchMedia?.('(prefers-color-scheme: dark)').matches ? 'dark' : 'default';
  }
}

@Injectable({ providedIn: 'root' })
export class ItemSizeService {
  private readonly show = bodyClass('-icon');
  /** "small", "medium" or "big". */
  actualSize?: string;

  toggleSize(size: string): void {
    this.actualSize = size;
    this.show(size);
  }
}
