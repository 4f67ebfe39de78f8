import { runEmbedScript } from './runtime/embed_script';

runEmbedScript();
