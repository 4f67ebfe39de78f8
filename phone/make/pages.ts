/** The widget host's files, with the app as their first page. It knows from its first line on that it is on a phone. */
import { cp, readFile, rename, rm, writeFile } from 'node:fs/promises';

await rm('dist', { recursive: true, force: true });
await cp('../dist', 'dist', { recursive: true });
await rename('dist/store_mobile.html', 'dist/index.html');
const page = await readFile('dist/index.html', 'utf8');
await writeFile('dist/index.html', page.replace('<head>', '<head>\n<script src="phone_bridge.js"></script>'));
