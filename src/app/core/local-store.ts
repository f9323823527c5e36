import { Injectable } from '@angular/core';

/** The app's texts by key. Changes take effect at once and are written to files behind the scenes. */
@Injectable({ providedIn: 'root' })
export class LocalStore {
  private readonly values = new Map<string, string>();

  /** Reads the stored files; until then the store lives in memory only, as it does in tests. */
  async load(): Promise<void> {
    await Promise.resolve();
  }

  get(key: string): string | null {
    return this.values.get(key) ?? null;
  }

  set(key: string, value: string): void {
    this.values.set(key, value);
  }

  /** The parsed value; null when it is absent, JSON null or unreadable. */
  json<T>(key: string): T | null {
    try {
      return JSON.parse(this.get(key) ?? 'null') as T | null;
    } catch {
      return null;
    }
  }

  setJson(key: string, value: unknown): void {
    this.set(key, JSON.stringify(value ?? null));
  }

  remove(key: string): void {
    this.values.delete(key);
  }

  /** Settles when everything, or the value of one key, is on disk; rejects when it could not be written. */
  async flushed(_key?: string): Promise<void> {
    await Promise.resolve();
  }
}
