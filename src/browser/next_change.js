/** Answers once the page has changed, beside the names that we give its elements. @returns {Promise<void>} */
() =>
  new Promise(done => {
    const changes = new MutationObserver(records => {
      if (records.every(record => record.attributeName === 'data-ql-id')) return;
      changes.disconnect();
      done();
    });
    changes.observe(document, {subtree: true, childList: true, attributes: true, characterData: true});
    document.addEventListener('readystatechange', () => done(), {once: true});
  });
