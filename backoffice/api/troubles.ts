interface Trouble {
  path: string | RegExp;
  meet: () => Response | Promise<void>;
}

export type Troubles = ReturnType<typeof createTroubles>;

/** The bad days of an API: while a trouble lasts, requests to its path meet it before anything is done. */
export function createTroubles() {
  const current = new Set<Trouble>();

  const begin = (trouble: Trouble) => {
    current.add(trouble);
    return () => current.delete(trouble);
  };

  return {
    /** Answers a path with this body and status; returns what ends it. */
    answer: (path: string | RegExp, body: unknown, status = 500): (() => void) =>
      begin({
        path,
        meet: () =>
          typeof body === 'string' ? new Response(body, { status }) : Response.json(body, { status }),
      }),

    /** Keeps the requests to a path waiting; returns what lets them go on. */
    holdBack: (path: string | RegExp): (() => void) => {
      const { promise, resolve } = Promise.withResolvers<void>();
      const end = begin({ path, meet: () => promise });
      return () => {
        end();
        resolve();
      };
    },

    async meet(path: string): Promise<Response | undefined> {
      for (const trouble of [...current]) {
        if (typeof trouble.path === 'string' ? trouble.path !== path : !trouble.path.test(path)) continue;
        const answer = await trouble.meet();
        if (answer) return answer;
      }
      return undefined;
    },
  };
}
