import { afterAll, vi } from 'vitest';

// The test files of one worker share its clock: whoever sets it would set it for the next ones.
afterAll(() => void vi.useRealTimers());
