/*
 * Tests the simulated scale for each model, and SerialScale on a pair of linked serial ports,
 * where the test plays the scale at the far end. Each test gets its own folder, cable and
 * SerialScale. Most of them are about old weights: SerialScale counts the requests that stayed
 * without an answer and must let their answers pass before it trusts one.
 */
import { spawn, spawnSync, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { platform } from 'node:process';
import { setTimeout as wait } from 'node:timers/promises';
import { SerialPort } from 'serialport';
import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';

import { ScalePan } from '../backoffice/equipment/scale-pan.ts';
import {
  directScaleOptions,
  parseDirectReading,
  scaleModels,
} from '../src/app/domain/equipment/direct-scale.ts';
import { readDemoScale } from './demo-scale.ts';
import { Scale } from './scale.ts';
import { SerialScale } from './serial-scale.ts';

describe('the simulated scale', () => {
  it.each(scaleModels.map((name, model) => [name, String(model)]))('speaks as a %s', async (_, model) => {
    const pan = new ScalePan();
    const scale = new Scale(pan);
    const read = async () => parseDirectReading(await scale.read(directScaleOptions('demo', model)), model);
    pan.put(2.5);
    expect(await read()).toEqual({ weight: 2.5, stable: true });
    pan.shake();
    expect(await read()).toEqual({ weight: 2.5, stable: false });
    pan.empty();
    expect(await read()).toEqual({ weight: 0, stable: true });
  });
});

const isWindows = platform === 'win32';
if (isWindows) console.warn('Not tested: a scale on a serial port. Windows has no two ports to link.');

describe.skipIf(isWindows)('a scale on a serial port', () => {
  // The default is evaluated at each call, so it is the port of the current test, which beforeEach
  // sets.
  const asked = (path = near) => ({ ...directScaleOptions(path, '1') });
  const talking = () => ({ ...asked(), request: '' });
  let folder: string;
  let near: string;
  let cable: ChildProcess;
  let device: SerialPort;
  let scale: SerialScale;

  beforeAll(() => {
    // A program that can't be started shows up as `error` here. Without this check, plugIn would
    // wait in vain for the ports.
    if (spawnSync('socat', ['-V']).error)
      throw new Error('Install socat: `npm run test:unit` does or says how');
  });

  /** Two ports, each the far end of the other: the shell's and the scale's. */
  const plugIn = async () => {
    const far = join(folder, 'far');
    const ends = [near, far].map((path) => `pty,raw,echo=0,link=${path}`);
    cable = spawn('socat', ends, { stdio: 'ignore' });
    // socat makes the links some time after it was started; a port opened earlier would not be
    // found.
    await vi.waitUntil(() => existsSync(near) && existsSync(far));
    device = new SerialPort({ path: far, baudRate: 9600 });
    await once(device, 'open');
  };
  const pullOut = async () => {
    cable.kill();
    await once(cable, 'exit');
  };

  beforeEach(async () => {
    folder = await mkdtemp(join(tmpdir(), 'zantivo-scale-'));
    near = join(folder, 'near');
    // Readings give up after one second instead of four, which keeps the tests of silent scales
    // short.
    scale = new SerialScale(1000);
    await plugIn();
  });
  afterEach(async () => {
    await scale.close();
    cable.kill();
    await rm(folder, { recursive: true });
  });

  it('answers each request with what came after it', async () => {
    let weight = 0;
    device.on('data', () => {
      // The answer comes in two pieces, `S S 1` and 20 ms later the rest, so a reading has to
      // collect until it sees the line end.
      const answer = `S S ${++weight} kg\r\n`;
      device.write(answer.slice(0, 5));
      setTimeout(() => device.write(answer.slice(5)), 20);
    });
    expect(await scale.read(asked())).toBe('S S 1 kg');
    // Nobody has asked for this one. It arrives during the pause, is dropped by the open port, and
    // must not be taken for the second answer.
    device.write('S S 99 kg\r\n');
    await wait(50);
    expect(await scale.read(asked())).toBe('S S 2 kg');
  });

  it('gives a whole line of a scale that talks all the time', async () => {
    const talk = setInterval(() => device.write('1.235\r\n'), 20);
    await scale.read(talking());
    // The next line can now arrive as `1.21.235`. A reading of such a scale leaves out the first
    // line it sees and gives the one after it.
    device.write('1.2');
    expect(await scale.read(talking())).toBe('1.235');
    clearInterval(talk);
  });

  // The silent reading and the one cut off leave two requests unanswered; the one without a port
  // sends none. The last reading therefore asks twice for nothing, waits 300 ms, and takes the
  // third answer, all within its one second.
  it('is read again after it was silent, and after its cable was out', async () => {
    await expect(scale.read(asked())).rejects.toThrow(`La balanza del puerto ${near} no responde`);
    const reading = scale.read(asked());
    await wait(50);
    await pullOut();
    // Some systems keep to themselves that a port is gone.
    await expect(reading).rejects.toThrow(/Se ha perdido la conexión con la balanza|no responde/);
    await expect(scale.read(asked())).rejects.toThrow(`No se encuentra el puerto ${near}`);
    await plugIn();
    device.on('data', () => device.write('S S 1 kg\r\n'));
    expect(await scale.read(asked())).toBe('S S 1 kg');
  });

  // The device answers two requests behind. Two readings fail and leave two answers for 1 kg in
  // `late`. The last reading lets both pass, with its third and fourth request, and the fifth
  // brings the answer that was made for the third, when 2 kg were on the pan already.
  it.each(['1', '2'])('never takes a late answer for the weight of now: model %s', async (model) => {
    const options = directScaleOptions(near, model);
    const pan = new ScalePan();
    const late: string[] = [];
    device.on('data', () => {
      late.push(`${readDemoScale(pan, options)}\r\n`);
      if (late.length > 2) device.write(late.shift()!);
    });
    pan.put(1);
    await expect(scale.read(options)).rejects.toThrow('no responde');
    // The expectation is attached before close() cancels the reading, so that the rejection is
    // handled when it comes.
    const left = expect(scale.read(options)).rejects.toThrow('cancelada');
    await vi.waitUntil(() => late.length === 2);
    await scale.close();
    await left;
    pan.put(2);
    expect(parseDirectReading(await scale.read(options), model)).toEqual({ weight: 2, stable: true });
  });

  it('never takes for the weight of now what a scale that talks all the time said during a fault', async () => {
    await expect(scale.read(talking())).rejects.toThrow('no responde');
    const reading = scale.read(talking());
    await wait(50);
    // Stands for lines held up during the fault. The reading lets one answer pass and then drops
    // what comes for 300 ms, which takes the rest of the burst with it.
    device.write('1.000\r\n'.repeat(20));
    const talk = setInterval(() => device.write('2.000\r\n'), 20);
    const weight = await reading.finally(() => clearInterval(talk));
    expect(weight).toBe('2.000');
  });

  it('frees its port at once when it is closed in the middle of a reading', async () => {
    const reading = expect(scale.read(asked())).rejects.toThrow('Lectura de balanza cancelada.');
    await scale.close();
    await reading;
    // A serial port is locked by whoever opens it, so this works only if close() has really freed
    // it. The lock then makes the scale's own next reading fail.
    const other = new SerialPort({ path: near, baudRate: 9600 });
    await once(other, 'open');
    await expect(scale.read(asked())).rejects.toThrow(`El puerto ${near} de la balanza está en uso`);
    other.close();
  });

  it('closes when nothing is open', () => expect(scale.close()).resolves.toBeUndefined());
});
