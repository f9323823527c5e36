import { createApp } from './app';
import { organisations, posts } from './seed/organisations';

// A stand-in for the real server, so that the app runs and can be tested whole.
const { PORT = '3004', HOST = '127.0.0.1', DATA_DIR = 'data' } = process.env;

const app = await createApp({ dataDir: DATA_DIR, fresh: process.argv.includes('--fresh') });
const address = await app.listen({ port: Number(PORT), host: HOST });

console.log(`
Orvane runs at ${address}

Sign in with the password "orvane" as <who>@<organisation>:
  organisations  ${organisations.map(({ org_name, domain }) => `${domain} (${org_name})`).join(', ')}
  who            ${Object.keys(posts).join(', ')}
for example user@${organisations[0].domain}`);
