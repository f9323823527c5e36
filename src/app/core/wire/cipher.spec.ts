import { decrypt, encrypt } from './cipher';

// printf '%s' "$text" | openssl enc -aes-256-cbc -md md5 -base64 -A -pass "pass:$passPhrase"
const passPhrase = 'Correct-horse-1 Größe';
const text = '{"description":"Druck < 5 bar, клапан №7 ✓"}';
const fromOpenssl =
  'U2FsdGVkX19rNTdDk9d8B2I2S9SBy7h4gVQVP9XXfsjDO70vPvuQjJ0Z3ZlvON3HoQrLM2O17dCtFqfKpq9PXMjvi7YN3s1jqzPmE2s4dO4=';

describe('cipher', () => {
  afterEach(() => vi.restoreAllMocks());

  it('reads what openssl wrote', () => {
    expect(decrypt(fromOpenssl, passPhrase)).toBe(text);
  });

  it('writes what openssl writes with the same salt', () => {
    const salt = Uint8Array.from(atob(fromOpenssl).slice(8, 16), (character) => character.charCodeAt(0));
    vi.spyOn(crypto, 'getRandomValues').mockImplementation((array) => {
      (array as Uint8Array).set(salt);
      return array;
    });
    expect(encrypt(text, passPhrase)).toBe(fromOpenssl);
  });

  it('draws a new salt for every text and brings long ones back whole', () => {
    const long = 'ü€😀'.repeat(20_000);
    const [first, second] = [encrypt(long), encrypt(long)];
    expect(first).not.toBe(second);
    expect([decrypt(first), decrypt(second)]).toEqual([long, long]);
  });

  it.each([
    ['another pass phrase', () => decrypt(fromOpenssl, 'another')],
    ['a text without the marker', () => decrypt(btoa('Unsalted' + atob(fromOpenssl).slice(8)), passPhrase)],
    ['a text cut short', () => decrypt(btoa(atob(fromOpenssl).slice(0, -1)), passPhrase)],
    ['no text', () => encrypt(undefined as unknown as string)],
  ])('refuses %s', (_, attempt) => {
    expect(attempt).toThrow();
  });
});
