/** The few pages that the API server shows to people. */
import { type FastifyInstance } from 'fastify';
import { keepSession, Session, sessionCookie } from './shop/session.ts';

const DOCUMENTS: Record<string, string> = {
  'pages/terms_and_conditions': 'Terms and Conditions',
  'pages/privacy_policy': 'Privacy Policy',
  'pages/return_and_refund_policy': 'Return and Refund Policy',
  'terms/customers/content_claim': 'Content Claim',
};

export function servePages(app: FastifyInstance): void {
  for (const [path, title] of Object.entries(DOCUMENTS)) {
    app.get(`/${path}.html`, async (_request, reply) =>
      reply
        .type('text/html; charset=utf-8')
        .send(page(title, '<p>You must be 21 or older to order. We check an ID at the door.</p><p>Unopened bottles come back within 30 days.</p>')),
    );
  }
  app.get('/documents/invoices/:file', async (request, reply) => {
    const number = /^[\w-]+/.exec((request.params as { file: string }).file)?.[0] ?? '';
    return reply.type('application/pdf').send(pdf(`Invoice ${number}`));
  });
  /** Opened as a window of its own, where no browser holds our cookie for a foreign one. */
  app.get('/api/v1/cookie_status/enable', async (request, reply) =>
    keepSession(reply, sessionCookie(request) ?? new Session().id)
      .type('text/html; charset=utf-8')
      .send(page('Cookies are on', '<p>You can go back to the shop.</p><button onclick="close()">Continue</button>')),
  );
}

function page(title: string, content: string): string {
  return `<!doctype html><html lang="en"><head><meta charset="utf-8"><title>${title}</title></head><body style="font-family:sans-serif"><h1>${title}</h1>${content}</body></html>`;
}

/** One sheet of paper with one line. */
function pdf(line: string): string {
  const text = `BT /F1 24 Tf 72 700 Td (${line}) Tj ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 792] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  return `%PDF-1.4\n${objects.map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`).join('')}trailer\n<< /Size 6 /Root 1 0 R >>\n%%EOF`;
}
