import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { QualityNumbers, SetQualityNumberPage } from './set-quality-number.page';

/**
 * Asks for the quality number with which a production ends; nothing without one. Who has left it out is told so, who has
 * closed the question knows.
 */
export async function askFinalQuality(
  overlays: Overlays,
  helper: HelperService,
  about: string | undefined,
): Promise<QualityNumbers | undefined> {
  const answer = await overlays.open(SetQualityNumberPage, { initialFinal: 'Final', about });
  if (!answer || answer.qualityNumber) return answer;
  helper.displayToast('QUALITY_NUMBER_REQUIRED');
  return undefined;
}
