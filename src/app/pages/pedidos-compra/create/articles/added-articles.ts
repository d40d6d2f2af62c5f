import { Injectable } from '@angular/core';

/** Adds articles to an order that began empty, one after another. */
@Injectable()
export class AddedArticles {
  /** By a code that was scanned. */
  async checkBarCode(code: string): Promise<void> {
    await Promise.resolve(code);
  }

  /** By a search. */
  async searchArticleAPI(): Promise<void> {
    await Promise.resolve();
  }
}
