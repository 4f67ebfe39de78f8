import { runEmbedScript } from './runtime/embed_script';
import { runOriginal } from './runtime/original_script';

runOriginal('orvalia-widget.min.js', runEmbedScript);
