/** Answers once the page has changed, beside what we note on its elements. @returns {Promise<void>} */
() =>
  new Promise(done => {
    const changes = new MutationObserver(records => {
      if (records.every(record => record.attributeName?.startsWith('data-ql-'))) return;
      changes.disconnect();
      done();
    });
    changes.observe(document, {subtree: true, childList: true, attributes: true, characterData: true});
    document.addEventListener('readystatechange', () => done(), {once: true});
  });
