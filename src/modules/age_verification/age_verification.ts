import { startPageModule } from '../start_page_module';
import { AgeVerificationController } from './age_verification_controller';

const page = { widgetName: 'AgeVerification', states: { widget: '/widget/:web_id?age_params' } };

export const start = (body: HTMLElement) => startPageModule(body, AgeVerificationController, page);
