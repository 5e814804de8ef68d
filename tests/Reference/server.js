// Prints its address, then obeys a command a line on stdin ("cut", "goodbye", "revoke") and ends when stdin does.
const http = require('node:http');
const readline = require('node:readline');
const { Server } = require('socket.io');

const profile = require('./profile.json');
const rules = require('./rules.json');
const price = { name: 'coins', quantity: 0 };
const documents = {
  '/buildInfo.json': { maintenance: false, message: '', isFacebookEnabled: false, signupRewards: { guest: [], FB: [] } },
  '/docs/dice.json': [{ _id: 'dice-1', name: 'Classic', level: 1, price, fileName: 'classic' }],
  '/docs/boardSkins.json': [{ _id: 'skin-1', name: 'Classic', price, fileName: 'classic' }],
  '/docs/shop.json': { bundles: [], memberships: [] },
};
/**
 * Access token to the device id it was issued for; a handshake must bring the matching pair.
 */
const tokens = new Map();
/**
 * Shared by all sockets and kept until the process ends, so a client that reconnects gets earlier
 * notes again with its next one.
 */
const notes = [];
let issued = 0;

function createToken(body) {
  // Signs that must survive the trip through the handshake's query.
  const accessToken = `t+${++issued}/&= é`;
  tokens.set(accessToken, JSON.parse(decodeURIComponent(body)).deviceId);
  return { username: profile.name, id: profile.id, accessToken };
}

const web = http.createServer(async (request, response) => {
  let body = '';
  for await (const chunk of request) body += chunk;
  const answer = request.url === '/users/createToken' ? createToken(body) : documents[request.url];
  response.writeHead(answer ? 200 : 404, { 'Content-Type': 'application/json' }).end(JSON.stringify(answer ?? {}));
});
const address = () => `http://127.0.0.1:${web.address().port}`;
/**
 * The snapshots hold an address with a fixed port, but the port is chosen at start. Works only
 * once the server listens.
 */
const here = (snapshot) => JSON.parse(JSON.stringify(snapshot).replaceAll('http://127.0.0.1:5080', address()));

/**
 * A ping every 100 ms brings the third heartbeat within a fraction of a second.
 */
const io = new Server(web, { transports: ['websocket'], pingInterval: 100, pingTimeout: 3000 });
io.on('connection', (socket) => {
  const { accessToken, deviceId } = socket.handshake.query;
  // Without the first test, a handshake lacking both values would pass, since undefined equals
  // undefined. A rejected socket stays connected but gets no handlers.
  if (!deviceId || tokens.get(accessToken) !== deviceId) return socket.emit('tokenRejected', {});

  let pongs = 0;
  socket.conn.on('heartbeat', () => ++pongs === 3 && socket.emit('heartIsBeating', {}));
  socket.onAny((name, text, acknowledge) => {
    acknowledge({ receivedAt: new Date().toISOString(), sentAt: new Date().toISOString() });
    const payload = JSON.parse(text);
    if (name === 'loadLobby' || name === 'sendProfile') socket.emit('profileSent', here(profile));
    if (name === 'sendRules') socket.emit('rulesSent', here(rules));
    if (payload.note) socket.emit('notesSent', { notes: (notes.push(payload.note), notes) });
  });
  socket.emit('tokenAuthenticated', { notInGame: true });
});

/**
 * Closes the transport with no Socket.IO goodbye, so a client sees a lost connection;
 * disconnectSockets announces the end instead.
 */
const cut = () => io.sockets.sockets.forEach((socket) => socket.conn.close());
/**
 * For revoke the tokens must go before the cut, or a quick reconnect could still be accepted with
 * the old one.
 */
const commands = { cut, goodbye: () => io.disconnectSockets(), revoke: () => (tokens.clear(), cut()) };
readline.createInterface({ input: process.stdin }).on('line', (line) => commands[line]()).on('close', () => process.exit());
// Port 0 lets the system pick a free port, which is known only in this callback.
web.listen(0, '127.0.0.1', () => console.log(address()));
