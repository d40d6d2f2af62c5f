import { ScannedCode } from './code-scanner';

export function scanWithCamera(): Promise<ScannedCode | undefined> {
  return Promise.resolve(undefined);
}
