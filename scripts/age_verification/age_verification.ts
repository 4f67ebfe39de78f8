import { providePageModule, startPageModule } from '../common/page_module';
import { AgeVerificationController } from './age_verification_controller';

const page = providePageModule({ widgetName: 'AgeVerification', states: { widget: '/widget/:web_id?age_params' } });

export const start = (body: HTMLElement) => startPageModule(body, AgeVerificationController, [page]);
