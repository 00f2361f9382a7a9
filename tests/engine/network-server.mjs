// Web services and sockets that answer as tests need them. Prints one address for each of its servers:
// plain, another host's, secure with a trusted certificate, secure with a foreign one.
//
//   node network-server.mjs FOLDER    certificates are made in FOLDER; "trusted.crt" is the one to trust
import { execFileSync } from 'node:child_process';
import fs from 'node:fs';
import http from 'node:http';
import https from 'node:https';
import { gzipSync } from 'node:zlib';
import { WebSocketServer } from 'ws';

const folder = process.argv[2];
const addresses = [];

function answer(request, response) {
  const body = [];
  request.on('data', (part) => body.push(part));
  request.on('end', () => {
    const { pathname } = new URL(request.url, 'http://test');
    if (pathname === '/missing') return response.writeHead(404).end('{"message":"gone"}');
    if (pathname === '/slow') return;
    if (pathname === '/damaged') return response.writeHead(200, { 'Content-Encoding': 'gzip' }).end('no gzip');
    if (pathname === '/mountain') return response.writeHead(200, { 'Content-Encoding': 'gzip' }).end(gzipSync(Buffer.alloc(3e6)));
    if (pathname === '/elsewhere') return response.writeHead(307, { Location: `${addresses[1]}/echo` }).end();
    const { authorization = 'none' } = request.headers;
    response.end(`${request.method} ${authorization} ${Buffer.concat(body)}`);
  });
}

// More than a socket takes in before the game has read what came; each frame begins with another letter.
function flood(socket) {
  for (let frame = 0; frame < 24; ++frame) socket.send(String.fromCharCode(65 + frame).padEnd(1e6));
}

async function serve(server, scheme) {
  new WebSocketServer({ server }).on('connection', (socket, { url }) => (url === '/flood' ? flood(socket) : socket.send('hello')));
  await new Promise((listening) => server.listen(0, '127.0.0.1', listening));
  addresses.push(`${scheme}://127.0.0.1:${server.address().port}`);
}

function certificate(name) {
  const file = (ending) => `${folder}/${name}.${ending}`;
  execFileSync('openssl', ['req', '-x509', '-newkey', 'ec', '-pkeyopt', 'ec_paramgen_curve:prime256v1', '-nodes',
    '-subj', '/CN=test', '-addext', 'subjectAltName=IP:127.0.0.1', '-keyout', file('key'), '-out', file('crt')], { stdio: 'ignore' });
  return { key: fs.readFileSync(file('key')), cert: fs.readFileSync(file('crt')) };
}

await serve(http.createServer(answer), 'http');
await serve(http.createServer(answer), 'http');
await serve(https.createServer(certificate('trusted'), answer), 'https');
await serve(https.createServer(certificate('foreign'), answer), 'https');
console.log(`ready at ${addresses.join(' ')}`);
