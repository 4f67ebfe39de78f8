/** The widget host's files, with the app as their first page. It knows from its first line on that it is on a phone. */
import { cp, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { FILE_LIST, type FileList } from '../../tools/earlier_files.ts';
import { replaceText } from '../../tools/replace_text.ts';

await rm('dist', { recursive: true, force: true });
await cp('../dist', 'dist', { recursive: true });
// What stays on the widget host for shoppers who were there before a release, nobody needs here.
const files = JSON.parse(await readFile(`dist/app/${FILE_LIST}`, 'utf8')) as FileList;
await Promise.all(Object.keys(files).map(file => files[file] && rm(`dist/app/${file}`)));
await rename('dist/store_mobile.html', 'dist/index.html');
const page = await readFile('dist/index.html', 'utf8');
await writeFile('dist/index.html', replaceText(page, '<head>', '<head>\n<script src="phone_bridge.js"></script>', 'store_mobile.html'));
