/** The widget host's files, with the app as their first page. It knows from its first line on that it is on a phone. */
import { readFile, rm, writeFile } from 'node:fs/promises';
import { replaceText } from '../../tools/replace_text.ts';

const page = await readFile('dist/store_mobile.html', 'utf8');
await writeFile('dist/index.html', replaceText(page, '<head>', '<head>\n<script src="phone_bridge.js"></script>', 'store_mobile.html'));
await rm('dist/store_mobile.html');
