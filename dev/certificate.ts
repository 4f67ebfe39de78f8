import { getCertificate } from '@vitejs/plugin-basic-ssl';
import { createServer, type RequestListener, type Server, type ServerOptions } from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import { getCACertificates, setDefaultCACertificates } from 'node:tls';

/** For the own machine. Nobody vouches for it, so browsers warn of it. */
export interface Certificate {
  key: string;
  cert: string;
}

/** Made once and kept in the folder for as long as it is valid. */
export async function makeCertificate(folder: string): Promise<Certificate> {
  const pem = await getCertificate(folder, 'orvalia', ['localhost']);
  // The demo's sites ask the API, too.
  setDefaultCACertificates([...getCACertificates(), pem]);
  return { key: pem, cert: pem };
}

/** Speaks https with a certificate, http without. */
export function createWebServer(certificate: Certificate | undefined, listener: RequestListener, options: ServerOptions = {}): Server {
  return certificate ? createSecureServer({ ...options, ...certificate }, listener) : createServer(options, listener);
}
