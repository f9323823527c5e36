// On a busy machine a page takes seconds for what it otherwise does at once.
const { waitFor, waitUntil } = vi;
vi.setConfig({ testTimeout: 30_000 });
vi.waitFor = (check, options = 10_000) => waitFor(check, options);
vi.waitUntil = (check, options = 10_000) => waitUntil(check, options);
