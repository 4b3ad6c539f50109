/** Settles like the request, or fails at the limit. The request itself runs on; its late answer is ignored. */
export function withTimeout<T>(request: PromiseLike<T>, ms = 15_000, label = 'request'): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(
      () => reject(new Error(`${label} timed out after ${ms}ms — check network connection`)),
      ms,
    );
    request.then(
      (value) => {
        clearTimeout(timer);
        resolve(value);
      },
      (error) => {
        clearTimeout(timer);
        reject(error);
      },
    );
  });
}

/** What to do after a function that knows the employee by the sign-in has refused with this HTTP status. */
export function doorFailureAction(status: number): 'retry' | 'sign-out' {
  return status === 0 || status === 429 || status >= 500 ? 'retry' : 'sign-out';
}
