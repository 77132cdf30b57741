/**
 * What became of an attached file: "done" when the site names it and no other one, "busy" or "failed"; "none" when the
 * form takes no files.
 * @param {string} name
 */
name => {
  const zone = first('spl-dropzone[data-test="resume-upload"]');
  if (!zone) return 'none';
  const complains = deepAll(document, 'oc-message-dialog').some(dialog => shown(dialog) && /upload/i.test(textOf(dialog)));
  if (complains) return 'failed';
  const names = deepAll(zone, '.c-spl-file-list-item-name').map(textOf).filter(Boolean);
  // Long names are cut, in the middle or at the end.
  /** @param {string} text */
  const own = text => {
    const [start, ...rest] = text.split(/…|\.\.\./).map(part => part.trim());
    return rest.length ? name.startsWith(start) && name.endsWith(rest[rest.length - 1]) : text === name;
  };
  return names.length > 0 && names.every(own) ? 'done' : 'busy';
};
