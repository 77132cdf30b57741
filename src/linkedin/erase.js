// Takes back what was typed into a box.
(/** @type {string} */ id) => {
  const box = byId(id);
  if (box) liType(box, '');
};
