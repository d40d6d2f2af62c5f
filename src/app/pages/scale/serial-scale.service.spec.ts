/*
 * Tests the scale service against a fake serial port and a simulated clock. Each test starts with
 * a granted port whose device is already in the store, so a reading connects without asking.
 * `read` turns a failure into its name, which lets weights and failures be compared alike. Tests
 * that need a slow or silent scale start a reading without awaiting it, move the clock, and then
 * look at the outcome.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { SerialPorts } from '../../platform/equipment/serial-ports';
import { fakeSerial } from '../../testing/fake-serial';
import { SerialConfig, SerialScaleService } from './serial-scale.service';

const CONFIG: SerialConfig = { baudRate: 9600, dataBits: 8, stopBits: 1, parity: 'none', port: 'COM3' };
const SAVED = 'saved_connected_devices';

describe('SerialScaleService', () => {
  let serial: ReturnType<typeof fakeSerial>;
  let scale: SerialScaleService;

  beforeEach(() => {
    // Must come before any reading, since the 5 second limit is a timer that the tests move by
    // hand.
    vi.useFakeTimers();
    serial = fakeSerial();
    serial.isGranted = true;
    localStorage.setItem(SAVED, JSON.stringify(serial.device));
    TestBed.configureTestingModule({ providers: [{ provide: SerialPorts, useValue: serial }] });
    scale = TestBed.inject(SerialScaleService);
  });
  afterEach(() => {
    vi.useRealTimers();
    localStorage.removeItem(SAVED);
  });

  /** The weight read, or the name of the failure. */
  const read = () => scale.getWeigth(CONFIG).catch(({ name }: Error) => name);

  // Only what stands between a leading "+" and the first carriage return counts: "+ 0.5 \r+7\r"
  // gives 0.5. "+2,5" is no number to `Number`, so it fails just as zero does.
  it.each([
    [['+1.250\r'], 1.25],
    [['+', '12.3', '45\r\n'], 12.345],
    [['+ 0.5 \r+7\r'], 0.5],
    [['+0.000\r'], 'PongaProductoBalanzaError'],
    [['+2,5\r'], 'PongaProductoBalanzaError'],
    [['-0.020\r'], 'PongaProductoBalanzaError'],
    [['\r'], 'PongaProductoBalanzaError'],
  ])('reads %j as %s', async (answer, result) => {
    // Leaves a weight of 1.25 behind, so that a failure afterwards has to set it back to 0 to
    // pass.
    await read();
    serial.answer = answer;
    expect(await read()).toBe(result);
    expect(scale.weight_value()).toBe(typeof result === 'number' ? result : 0);
  });

  it.each([[[]], [['+12.3']]])('waits 5 seconds for a reply that is %j', async (answer) => {
    serial.answer = answer;
    const reading = read();
    // 4990 ms is still within the limit of 5000; the next 20 go past it.
    await vi.advanceTimersByTimeAsync(4990);
    expect(scale.isReading()).toBe(true);
    await vi.advanceTimersByTimeAsync(20);
    expect(await reading).toBe('ReadError');

    serial.send('+9.999\r'); // too late: no answer to what is asked next
    serial.answer = ['+1.250\r'];
    expect(await read()).toBe(1.25);
  });

  it('gives a port up that does not even drop its old data', async () => {
    const [port] = await serial.getPorts();
    // Opened beforehand so that its stream exists and `cancel` can be replaced. The service finds
    // the port writable and doesn't open it again.
    await port!.open();
    port!.readable!.cancel = () => new Promise(() => undefined);
    const reading = read();
    await vi.advanceTimersByTimeAsync(5000);
    expect(await reading).toBe('ReadError');
    // Running out of time doesn't free the port, so it is still there to be closed.
    await scale.closePort();
    expect(serial.isOpen()).toBe(false);
  });

  it('refuses a second reading and finishes the first', async () => {
    serial.answer = [];
    const first = read();
    await vi.advanceTimersByTimeAsync(4000);
    // The refusal must not disturb the reading under way, which at 4000 ms still has a second
    // left.
    expect(await read()).toBe('ReadLockedError');
    serial.send('+3.1\r');
    expect(await first).toBe(3.1);
  });

  it.each([
    ['opens it', 500],
    ['waits for a silent scale', 4000],
  ])('frees the port while a reading %s', async (_, time) => {
    const [port] = await serial.getPorts();
    const { open } = port!;
    // Opening takes 1000 ms, so 500 falls within it and 4000 in the wait for a reply. In the first
    // case the cancellation is noticed only once the port is open, hence the further 1000 ms
    // before `closing` is awaited.
    port!.open = () => new Promise((resolve) => setTimeout(resolve, 1000)).then(open);
    serial.answer = [];
    const reading = read();
    await vi.advanceTimersByTimeAsync(time);
    const closing = scale.closePort();
    await vi.advanceTimersByTimeAsync(1000);
    await closing;
    // The plain name of the error with which `closePort` aborts the reading.
    expect(await reading).toBe('Error');
    expect([serial.isOpen(), scale.isOpened()]).toEqual([false, false]);
  });

  it.each([
    ['the remembered device', '{"usbVendorId":1027,"usbProductId":24577}', 0],
    ['another device', '{"usbVendorId":1027,"usbProductId":1}', 1],
    ['no device', null, 1],
    ['something broken', '{"usbVendorId":10', 1],
  ])('with %s in the store the person chooses a port %s times', async (_, saved, choices) => {
    if (saved === null) localStorage.removeItem(SAVED);
    else localStorage.setItem(SAVED, saved);
    expect(await read()).toBe(1.25);
    expect(serial.choices).toBe(choices);
    // Whichever way the port was found, the store ends up holding the device in use.
    expect(JSON.parse(localStorage.getItem(SAVED)!)).toEqual(serial.device);
  });

  it('says which port should have been chosen', async () => {
    localStorage.removeItem(SAVED);
    const refuse = (message: string) => {
      serial.requestPort = () => Promise.reject(new Error(message));
      return expect(scale.getWeigth(CONFIG)).rejects;
    };
    await refuse("Failed to execute 'requestPort' on 'Serial': No port selected by the user.").toThrow(
      'RequestPortError<br>No port selected by the user when it should be port "COM3"',
    );
    await refuse('Not allowed').toThrow('RequestPortError<br>Not allowed<br>Port "COM3"');
  });

  it('finds a scale again that was unplugged during a reading', async () => {
    serial.answer = [];
    const reading = read();
    await vi.advanceTimersByTimeAsync(4000);
    serial.unplug();
    expect(await reading).toBe('NetworkError');
    expect(scale.isOpened()).toBe(false);

    serial.isGranted = true;
    serial.answer = ['+1.250\r'];
    // The network error made the service free the port, so this reading has to connect again.
    expect(await read()).toBe(1.25);
  });
});
