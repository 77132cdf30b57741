/** Recognises texts that are about somebody else. @param {Marks} marked @returns {(text: string) => boolean} */
function othersMeant(marked) {
  const whoever = String.raw`first|second|third|1st|2nd|3rd|two|professional|personal|work|your|character|current|last|previous|direct|primeir[ao]|segund[ao]|seu|sua|primera?|tu|su|ihre?|erster?|zweiter?|n[äæa](r|ch)(me)?ste[rn]?|votre|vos|premi[èe]re?|deuxi[èe]me|prim[ao]|second[ao]|uw|je|eerste|tweede|f[öø]rst[ae]|andr[ae]|anden|din[ae]?|pierwsza|druga`;
  const toCall = String.raw`(your|current|previous|last|direct|former) manager|who (has )?(referred|recommended|told)|quem (te |o )?(indicou|recomendou)|quien te (recomend[oó]|refiri[oó])|(person|people|someone|somebody|who(m)?) ((we )?(can|may|should) (we )?|to )?(contact|call|notify|ring|phone|ask|speak (to|with)|talk to)|.{0,25}\b(in case of|in an) emergency|.{0,25}caso (de|di) emerg[eê]n[cz]i?a|.{0,25}en cas d.urgence|.{0,25}(im|i) (notfall|n[øö]dfall)|.{0,25}bij nood|contact d.urgence`;
  const others = new RegExp(
    String.raw`^[\W\d]*((${whoever}) )*(${marked.referees}|${marked.others}|(${toCall})\b)(?!\W*(number|no\b|n[º°.]|code|id\b|\d{2}))`,
    'i',
  );
  return text => others.test(text);
}

/** Finds out whom the fields are about. @param {ReturnType<typeof saidBeside>} form */
function whoseFields(form) {
  const {root, tellsWhose, holdsField, over} = form;
  /** The text above a field's columns in a table: "Referee 1" and "Referee 2" above two columns each. @param {Element} element */
  const overColumns = element => {
    const row = /** @type {HTMLTableRowElement | null} */ (nearest(element, 'tr'));
    const table = /** @type {HTMLTableElement | null} */ (row && nearest(row, 'table'));
    const above_ = row && table ? [...table.rows].slice(0, row.rowIndex).reverse() : [];
    const heads = above_.find(other => !holdsField(other) && other.cells.length > 1);
    const part = heads && column(heads, element);
    return part && part !== heads ? readIn(part) : '';
  };
  /**
   * The titles that a table has in rows with a single cell, as printed forms do.
   * @param {Element} element
   * @returns {string[]}
   */
  const barsOver = element => {
    const isBar = (/** @type {HTMLTableRowElement} */ row) => row.cells.length === 1 && readIn(row) !== '' && !holdsField(row);
    for (let row = nearest(element, 'tr'); row; row = nearest(up(row) || row, 'tr')) {
      const table = /** @type {HTMLTableElement | null} */ (nearest(row, 'table'));
      const above_ = table ? [...table.rows].slice(0, /** @type {HTMLTableRowElement} */ (row).rowIndex).reverse() : [];
      const bars = above_.slice(above_.findIndex(isBar)),
        end = bars.findIndex(other => !isBar(other));
      if (above_.some(isBar)) return bars.slice(0, end < 0 ? bars.length : end).map(readIn);
    }
    return [];
  };
  /** The other person whom a heading names, or empty. @param {string} text */
  const whose = text =>
    tellsWhose(text) && text.replace(/\([^()]*\)/g, '').length < 60 ? text.replace(/^[\W\d]+|\s+[-–—(].*$|:\s*$/g, '') : '';
  /**
   * The heading above a field, if it says that the fields are about somebody else.
   * @param {Element} element
   */
  const somebodyElse = element => {
    const nearest_ = whose(overColumns(element)) || barsOver(element).map(whose).find(Boolean);
    if (nearest_) return nearest_;
    let last = '';
    for (const [heading, text] of headings) {
      if (!precedes(heading, element)) break;
      const section = nearest(heading, 'fieldset') || up(heading);
      if (section && around(section, element)) last = text;
    }
    // A line of text may stand before fields that only show their names while they are blank.
    let line = element.previousElementSibling;
    while (line && (line.matches(FIELD) || line.localName === 'br')) line = line.previousElementSibling;
    return whose(last) || whose(over(element)) || (line && !holdsField(line) ? whose(readIn(line)) : '');
  };
  // The heading right above the form may tell whom it asks about: "Referees", with a form for each.
  const kinds = 'h1, h2, h3, h4, h5, h6, legend, [role=heading]';
  const outer = deepAll(document, kinds).filter(heading => !around(root, heading) && precedes(heading, root) && shown(heading));
  const headings = [...outer.slice(-1), ...deepAll(root, kinds).filter(shown)].map(heading => /** @type {[HTMLElement, string]} */ ([heading, textOf(heading)]));

  return {...form, whose, somebodyElse};
}
