import type { Host } from './bridges';

/** Shows what the desktop shell wants to tell the person, such as an update, as a desktop notification. */
export function relayNotifications({ desktop }: Host): void {
  desktop?.on('showNotification', (title, body) => new Notification(String(title), { body: String(body) }));
}
