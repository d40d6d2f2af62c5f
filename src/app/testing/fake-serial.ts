/**
 * The browser's serial access, with a scale at its one port. It leans on nothing around it: browser tests hand
 * its source over to the page.
 */
export function fakeSerial() {
  let isOpen = false;
  let isLost = false;
  let input: ReadableStream<Uint8Array> | null = null;
  let output: WritableStream<Uint8Array> | null = null;
  let line: ReadableStreamDefaultController<Uint8Array>;
  const refusal = (message: string, name: string) => Promise.reject(new DOMException(message, name));

  const port = {
    get readable() {
      if (isOpen && !isLost) {
        input ??= new ReadableStream<Uint8Array>({
          start: (controller) => void (line = controller),
          cancel: () => void (input = null),
        });
      }
      return input;
    },
    get writable() {
      if (isOpen && !isLost)
        output ??= new WritableStream({ write: () => serial.answer.forEach(serial.send) });
      return output;
    },
    open: () => {
      if (serial.isBusy) return refusal('Failed to open serial port.', 'NetworkError');
      if (isOpen) return refusal('The port is already open.', 'InvalidStateError');
      isOpen = true;
      return Promise.resolve();
    },
    close: () => {
      if (!isOpen) return refusal('The port is already closed.', 'InvalidStateError');
      if (input?.locked || output?.locked)
        return Promise.reject(new TypeError('Cannot cancel a locked stream'));
      isOpen = isLost = false;
      input = output = null;
      return Promise.resolve();
    },
    getInfo: () => serial.device,
  };

  const serial = {
    device: { usbVendorId: 1027, usbProductId: 24577 } as { usbVendorId?: number; usbProductId?: number },
    /** What the scale sends when it is asked, in pieces. */
    answer: ['+1.250\r\n'],
    /** The port is there, and a person has let the app use it. */
    isGranted: false,
    /** Another program has the port open. */
    isBusy: false,
    /** How often a person had to choose the port. */
    choices: 0,
    isOpen: () => isOpen,
    send: (text: string) => line.enqueue(new TextEncoder().encode(text)),
    unplug() {
      line.error(new DOMException('The device has been lost.', 'NetworkError'));
      input = output = null;
      isLost = true;
      serial.isGranted = false;
    },
    getPorts: () => Promise.resolve(serial.isGranted ? [port] : []),
    requestPort() {
      serial.choices++;
      serial.isGranted = true;
      return Promise.resolve(port);
    },
  };
  return serial;
}
