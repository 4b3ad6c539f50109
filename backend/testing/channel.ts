import { request } from 'node:http';

/** Where the process that serves databases to the test files listens, while tests run. */
const CHANNEL = 'VORKA_TEST_CHANNEL';

/** Asks that process, which may still be starting. */
export async function ask<T>(path: string): Promise<T> {
  for (const end = Date.now() + 180_000; ; ) {
    try {
      return await askOnce<T>(path);
    } catch (error) {
      const starting = error instanceof Error && 'code' in error && Date.now() < end;
      if (!starting) throw error;
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }
}

function askOnce<T>(path: string): Promise<T> {
  const socketPath = process.env[CHANNEL];
  if (!socketPath)
    throw new Error("This test needs a backend: run it with the project's Jest configuration.");
  return new Promise((resolve, reject) => {
    const question = request({ socketPath, path, method: 'POST' }, (answer) => {
      let text = '';
      answer.setEncoding('utf8');
      answer.on('data', (part) => {
        text += part;
      });
      answer.on('end', () => {
        if (answer.statusCode === 200) resolve(JSON.parse(text));
        else reject(new Error(text));
      });
    });
    question.on('error', reject).end();
  });
}
