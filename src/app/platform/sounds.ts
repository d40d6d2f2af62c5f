import type { Host } from './bridges';

/** Plays the app's short sounds. A sound that can't be played is simply not heard. */
export abstract class Sounds {
  abstract play(file: string): Promise<void>;
  /** It will be heard where there is no network, too. */
  abstract keep(file: string): Promise<void>;
}

export function sounds({ phone }: Host): Sounds {
  if (!phone) {
    const kept = new Map<string, string>();
    return {
      play: (file) => new Audio(kept.get(file) ?? file).play().catch(() => undefined),
      async keep(file) {
        if (kept.has(file)) return;
        const reply = await fetch(file);
        if (reply.ok) kept.set(file, URL.createObjectURL(await reply.blob()));
      },
    };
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
    keep: () => Promise.resolve(), // the device has its files
  };
}
