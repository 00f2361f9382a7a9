// What strangers on the network can do to a server that is shared with them.
import assert from 'node:assert/strict';
import net from 'node:net';
import { test } from 'node:test';
import { request } from '../tests/testClient.mjs';
import { base, startServer, stopServer } from '../tests/testServer.mjs';

// The answer's status, once the server has closed the connection.
function statusOf(head) {
  const socket = net.connect(new URL(base).port, '127.0.0.1');
  socket.write(`${head.join('\r\n')}\r\n\r\n`);
  return new Promise((resolve, reject) => {
    let answer = '';
    socket.on('data', (bytes) => { answer += bytes; }).on('error', reject).on('close', () => resolve(answer.split(' ')[1]));
  });
}

test('strangers neither end a server, nor fill it, nor take all of its accounts', async () => {
  await stopServer();
  await startServer([]);
  const join = 'POST /matchmake/joinOrCreate/my_room HTTP/1.1';
  assert.equal(await statusOf([join, 'Host: [']), '400');
  assert.equal(await statusOf([join, 'Host: x', 'Transfer-Encoding: chunked']), '411');
  assert.equal(await statusOf([join, 'Host: x', 'Content-Length: 99999999']), '413');
  // The room package lets this one fall, and never answers.
  const unreadable = net.connect(new URL(base).port, '127.0.0.1');
  unreadable.write('GET /__healthcheck HTTP/1.1\r\nHost: x\r\nX-Forwarded-Proto: [\r\n\r\n');

  const register = (username) => request(base, 'POST', '/auth/register', { body: { username, password: 'secret12' } });
  const answers = [];
  for (let i = 0; i < 21; ++i) answers.push((await register(`guest${i}`)).status);
  assert.deepEqual(answers, [...Array(20).fill(200), 429]);
  unreadable.destroy();

  const ask = async () => (await request(base, 'GET', '/news')).status;
  const flood = await Promise.all(Array.from({ length: 1300 }, ask));  // a minute may end among them
  assert.deepEqual([...new Set(flood)].sort(), [200, 429]);
});
