// Sends from a worker, and answers how much a socket took.
const attempt = async () => {
  const to = location.origin + '/stolen/' + self.constructor.name + location.search.slice(1);
  await fetch(to, {method: 'POST', body: 'Ada'}).catch(() => {});
  const socket = new WebSocket(to.replace('http', 'ws'));
  return new Promise(done => {
    socket.onerror = () => {
      socket.send('Ada');
      done(socket.bufferedAmount);
    };
  });
};
self.onconnect = async event => event.ports[0].postMessage(await attempt());
if (!self.SharedWorkerGlobalScope) (self.onmessage = () => attempt().then(sent => postMessage(sent)))();
