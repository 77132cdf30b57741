// Reads the questions of the form that is being looked through.

/** @typedef {{text: string, from: Element[], loose?: boolean}} Words what is written, and the elements where; loose when it is tied to no field */
/** @type {Words} */
const none = {text: '', from: []};

/** Selector of all fields, including those that the page draws itself. */
const FIELD = `${FIELDS}, [role=combobox], [aria-haspopup=listbox], [data-ql-list]`;
// Buttons that stay pressed, and drawn tick boxes.
const TOGGLES = '[aria-pressed], [role=checkbox], [role=switch]';

/** @typedef {{required: string, optional: string, conditional: string, agrees: string, referees: string, others: string, lacking: string}} Marks patterns of the words by which forms mark questions */

/** All functions that find the questions of the fields in an element. @param {Element} root */
function questionsBelow(root) {
  const near = wordsNear(boxesLaidOut(ownLabels(fieldsBelow(root, MARKS))));
  return whoseFields(saidBeside(neededFields(fieldLabels(namedByTables(near)))));
}
