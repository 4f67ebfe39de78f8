/** The first script of the inner frame's page. */
import { greetEmbedder } from '../../web_platform/runtime/greeting';

greetEmbedder();
