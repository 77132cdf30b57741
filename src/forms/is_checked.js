/**
 * Whether a box is ticked, or a button pressed.
 * @param {string} id
 */
id => {
  const element = byId(id);
  return !!element && isOn(element);
};
