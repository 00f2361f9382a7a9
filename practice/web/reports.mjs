// Players report each other. There are no moderators here: a report is printed where the server runs.
import crypto from 'node:crypto';
import { Refusal, routesBelow, textOf, withAccount } from './accounts.mjs';

const PAUSE_MS = 10_000;  // between two reports of one player
const SHORTEST_REASON = 5, LONGEST_REASON = 300;

export function addReportRoutes(app, accounts, world) {
  const route = routesBelow('/report', app, world);
  const reportedAt = new Map();  // username → when it last reported somebody

  route('post', '/player', withAccount(accounts)(({ username }, { targetUsername, reason }) => {
    const text = textOf(reason);
    const isKnown = world.players.has(targetUsername) || accounts.find(targetUsername);
    if (!isKnown || text.length < SHORTEST_REASON || text.length > LONGEST_REASON)
      throw new Refusal(400, 'report.error.unknown', 'This is no report.');
    if (Date.now() - (reportedAt.get(username) ?? 0) < PAUSE_MS)
      throw new Refusal(429, 'report.error.too_many', 'Wait a moment before the next report.');
    reportedAt.set(username, Date.now());
    console.log(`${username} reports ${targetUsername}: ${JSON.stringify(text)}`);
    return { success: true, reportId: crypto.randomUUID() };
  }));
}
