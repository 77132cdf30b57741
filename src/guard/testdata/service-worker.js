// Sends what a page asks it to send.
self.onactivate = event => event.waitUntil(clients.claim());
self.onmessage = async event => {
  await fetch(event.data, {method: 'POST', body: 'Ada'}).catch(() => {});
  event.source.postMessage('done');
};
