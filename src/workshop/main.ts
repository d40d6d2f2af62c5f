import { APP_ROUTES } from '../app/app.routes';
import { PIECES } from './pieces';

// The app with one more page for each shared piece whose own pages don't stand yet.
APP_ROUTES.push(...PIECES);
void import('../main');
