/** The first script of the inner frame's page. */
import { greetEmbedder } from '../../platform/runtime/greeting';

greetEmbedder();
