import { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { type Drink } from '../data/drink.ts';
import { MERCHANTS } from '../data/merchants.ts';
import { number, record, text } from '../fields.ts';
import { drinkOf } from '../shop/catalogue.ts';
import { drawProduct, type LabelText } from './bottle.ts';
import { drawBarcode, drawBrand, drawCardBrand, drawLogo, drawPin } from './scenery.ts';
import { drawShelf } from './shelf.ts';

const SIZES: Record<string, number> = { original: 1600, large: 800, medium: 400, small: 200, thumbnail: 100 };

type Draw = (name: string, query: Readonly<Record<string, unknown>>) => string | undefined;

const PICTURES: Record<string, Draw> = {
  products(id, query) {
    const drink = drinkOf(id);
    return drink && drawProduct(drink.look, labelText(drink), SIZES[text(query['size'])] ?? SIZES['large']!);
  },
  logos(id, query) {
    const merchant = MERCHANTS.find(entry => String(entry.id) === id);
    return merchant && drawLogo(id === '201' ? 'Northgate' : 'Hearth & Vine', 'dark' in query);
  },
  barcodes: code => drawBarcode(code),
  cards: brand => drawCardBrand(brand),
  brands: name => drawBrand(name),
  /** "Summer whites|From $12.svg?width=1500&height=400&products=1011,1012&tone=sage"; what begins with "_" is not written. */
  banners: (title, query) =>
    drawShelf(
      {
        title,
        products: text(query['products']),
        tone: text(query['tone']),
        width: number(query['width'], 1500),
        height: number(query['height'], 400),
      },
      labelText,
    ),
};

/** The platform's own, for merchants' maps. */
const OWN_PICTURES: Record<string, string> = {
  'logo.png': drawLogo('Orvalia', false),
  'orvalia_marker_active.png': drawPin('#6d1f2f'),
  'orvalia_map_marker.png': drawPin('#6d1f2f'),
  'orvalia_marker_external.png': drawPin('#4a5560'),
};

/** Pictures never change while the server runs, so browsers may keep them for a day. */
export function servePictures(app: FastifyInstance, arePlain = false): void {
  for (const [file, picture] of Object.entries(OWN_PICTURES)) {
    app.get(`/${file}`, async (_request, reply) => reply.type('image/svg+xml; charset=utf-8').send(picture));
  }
  for (const [folder, draw] of Object.entries(PICTURES)) {
    app.get(`/pictures/${folder}/:file`, async (request: FastifyRequest, reply: FastifyReply) => {
      const { file } = request.params as { file: string };
      const picture = draw(file.replace(/\.svg$/, ''), record(request.query));
      if (picture === undefined) return reply.code(404).send('Not found');
      return reply
        .headers({
          'content-type': 'image/svg+xml; charset=utf-8',
          'cache-control': 'public, max-age=86400',
          'cross-origin-resource-policy': 'cross-origin',
        })
        .send(arePlain ? withoutDrawing(picture) : picture);
    });
  }
}

const withoutDrawing = (picture: string) => `${/^<svg [^>]*>/.exec(picture)![0]}<rect width="100%" height="100%" fill="#c9b8a6"/></svg>`;

/** The maker in large letters, what is left of the name below. */
function labelText({ name, brand, region, country, type }: Drink): LabelText {
  const rest = name.replace(brand, '').trim();
  return rest === name ? { title: name, subtitle: type, small: brand } : { title: brand, subtitle: rest || type, small: region ?? country ?? '' };
}
