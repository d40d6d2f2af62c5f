import { Location } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { filter, firstValueFrom, map, race, tap, timer } from 'rxjs';

/** Tells the browser's steps that the app makes from those of the person. */
@Injectable({ providedIn: 'root' })
export class OwnStep {
  isUnderWay = false;
}

type Target = Parameters<NavController['navigateBack']>;

/** Milliseconds after which a browser that hasn't gone back won't. */
const PATIENCE = 1000;

/**
 * A page that is left backwards is left in the browser's history too. The kit would open the earlier page once more on top
 * of it, and the browser's back, which is a phone's, would lead to the page that somebody was done with.
 */
@Injectable()
export class BackInHistory extends NavController {
  private readonly history = inject(Location);
  private readonly ownStep = inject(OwnStep);
  private readonly pages = inject(Router);

  /** Addresses by their place in the history, since the app started. */
  private readonly visited = this.follow();

  private stepping?: Promise<boolean>;

  override async navigateBack(...[url, options = {}]: Target): Promise<boolean> {
    if (this.isAstray()) await firstValueFrom(race(this.pages.events.pipe(filter(isEnd)), timer(PATIENCE)));
    const here = this.place() ?? 0;
    const there = here > 0 ? this.visited.lastIndexOf(this.addressOf(url, options), here - 1) : -1;
    if (there < 0 || options.replaceUrl || (hasFrame() && !canPassFrames))
      return super.navigateBack(url, options);
    // A second tap would go back twice.
    return (this.stepping ??= this.step(there - here, url, options).finally(
      () => (this.stepping = undefined),
    ));
  }

  /** Not before a step back has ended, which would take back what opens here too. */
  override async navigateForward(...target: Target): Promise<boolean> {
    await this.stepping?.catch(() => undefined);
    return super.navigateForward(...target);
  }

  /** The person's own step closed a dialog and is being taken back: the history isn't where the page is yet. */
  private isAstray(): boolean {
    const address = this.visited[this.place() ?? -1];
    return address !== undefined && address !== this.pages.url;
  }

  private follow(): string[] {
    const visited: string[] = [];
    // What lies behind the first page has its place too, or a back that only closed something there couldn't be taken back.
    if (this.place() === undefined) this.history.replaceState(this.history.path(), '', { ɵrouterPageId: 0 });
    this.pages.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(() => {
      const place = this.place();
      if (place !== undefined) visited[place] = this.pages.url;
    });
    return visited;
  }

  private async step(distance: number, ...target: Target): Promise<boolean> {
    const [, { animated, animationDirection, animation } = {}] = target;
    this.setDirection('back', animated, animationDirection, animation);
    const begin = firstValueFrom(
      race(this.pages.events.pipe(map(() => true)), timer(PATIENCE).pipe(map(() => false))),
    );
    const end = firstValueFrom(
      this.pages.events.pipe(
        filter(isEnd),
        tap(() => (this.ownStep.isUnderWay = false)), // at once: the person may go back from what the page asks
      ),
    );
    this.ownStep.isUnderWay = true;
    this.go(distance);
    if (await begin) return (await end) instanceof NavigationEnd;
    this.ownStep.isUnderWay = false;
    return super.navigateBack(...target);
  }

  /** What has been opened in a frame stands in the same history, and would go back in place of the page. */
  private go(distance: number): void {
    const entry = hasFrame() && navigation.entries()[(navigation.currentEntry?.index ?? 0) + distance];
    if (!entry) return this.history.historyGo(distance);
    const { committed, finished } = navigation.traverseTo(entry.key);
    void Promise.allSettled([committed, finished]); // the router tells how it ended
  }

  private addressOf(url: Target[0], { queryParams }: NonNullable<Target[1]>): string {
    const tree = Array.isArray(url) ? this.pages.createUrlTree(url) : this.pages.parseUrl(url.toString());
    if (queryParams) tree.queryParams = queryParams;
    return this.pages.serializeUrl(tree);
  }

  /** The router numbers the entries of the history. */
  private place(): number | undefined {
    return (this.history.getState() as { ɵrouterPageId?: number } | null)?.ɵrouterPageId;
  }
}

const hasFrame = () => !!document.querySelector('iframe');
const canPassFrames = 'navigation' in window;

/** Of one step from page to page, whether or not it led anywhere. */
export const isEnd = (event: unknown): boolean =>
  [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped].some((kind) => event instanceof kind);
