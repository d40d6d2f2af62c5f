import type { Host } from './bridges';

/** Plays the app's short sounds. A sound that can't be played is simply not heard. */
export abstract class Sounds {
  abstract play(file: string): Promise<void>;
}

export function sounds({ phone }: Host): Sounds {
  if (!phone) {
    return { play: (file) => new Audio(file).play().catch(() => undefined) };
  }
  const loaded = new Map<string, Promise<void>>();
  return {
    async play(file) {
      if (!loaded.has(file)) loaded.set(file, phone.call('NativeAudio', 'preloadSimple', file, file));
      try {
        await loaded.get(file);
        await phone.call('NativeAudio', 'play', file);
      } catch {
        loaded.delete(file);
      }
    },
  };
}
