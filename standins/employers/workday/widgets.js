// Workday's own controls. Each is the wrapper around one field, with `read()`, `write(value)` and `needed`. Lists open at
// the end of the body, outside the step.
const { make } = standIn;
const t = (english, portuguese) => words[document.documentElement.lang.slice(0, 2)]?.[english] ?? standIn.t(english, portuguese);
const A = (id, more = {}) => ({ "data-automation-id": id, ...more });

// The hexadecimal id of a choice: always the same for one text.
const hexOf = (text) => {
  let number = 7;
  for (const letter of text) number = (number * 31 + letter.codePointAt(0)) % 0xffffffff;
  return number.toString(16).padStart(8, "0").repeat(4);
};
let numbers = 0;
const nextNumber = () => ++numbers;

// A list below an element; only one is open at a time.
const popup = {
  close() {
    popup.list?.remove();
    popup.owner?.removeAttribute("aria-controls");
    popup.owner?.removeAttribute("aria-expanded");
    popup.owner = popup.list = undefined;
  },
  open(owner, list) {
    popup.close();
    const { left, bottom, width } = owner.getBoundingClientRect();
    list.classList.add("popup");
    Object.assign(list.style, { left: `${left + scrollX}px`, top: `${bottom + scrollY}px`, width: `${Math.max(width, 240)}px` });
    document.body.append(list);
    [popup.owner, popup.list] = [owner, list];
  },
};
addEventListener("mousedown", (event) => {
  if (!popup.list?.contains(event.target) && !popup.owner?.contains(event.target)) popup.close();
}, true);
addEventListener("keydown", (event) => event.key === "Escape" && popup.close(), true);

// ---- one field ----

const star = (needed, attributes = {}) => (needed ? [make("abbr", attributes, "*")] : []);

// The wrapper: the question, the control, and where an error appears. Most have a label. Dates and choices have a legend,
// and so have the employer's own questions, with text as he wrote it.
function wrap(field, methods, ...control) {
  const { id, label, needed, own } = field;
  const legend = () => own ? make("legend", {}, make("div", A("richText"), make("p", {}, label, ...star(needed, { class: "requiredAsterisk" })))) : make("legend", {}, make("label", {}, label, ...star(needed)));
  const content = own || field.legend ? [make("fieldset", {}, legend(), ...control)] : [make("label", { for: id }, label, ...star(needed)), ...control];
  return Object.assign(make("div", A(`formField-${id.split("--").pop()}`, { "data-fkit-id": id }), ...content), { needed, label, name: id, ...methods });
}
const control = (tag, field, more = {}) => make(tag, { id: field.id, name: field.id.split("--").pop(), "aria-required": String(Boolean(field.needed)), ...more });

const widgets = {
  text(field) {
    const input = control("input", field, { type: "text" });
    return wrap(field, { read: () => input.value.trim(), write: (value) => (input.value = value) }, input);
  },
  area(field) {
    const input = control("textarea", field);
    return wrap(field, { read: () => input.value.trim(), write: (value) => (input.value = value) }, input);
  },

  // What is known of the candidate's account stands there as text.
  known: (label, text) => Object.assign(make("div", {}, make("div", { class: "question" }, label), make("div", {}, text)), { name: "", read: () => "", write: () => {} }),

  yesno(field) {
    const radios = [["true", t("Yes", "Sim")], ["false", t("No", "Não")]].map(([value, text]) => [make("input", { type: "radio", id: `r${nextNumber()}`, name: field.id.split("--").pop(), value }), text]);
    return wrap({ ...field, legend: true }, {
      read: () => radios.find(([radio]) => radio.checked)?.[0].value ?? "",
      write: (value) => radios.forEach(([radio]) => (radio.checked = radio.value === value)),
    }, ...radios.map(([radio, text]) => make("div", {}, radio, make("label", { for: radio.id, class: "choice" }, text))));
  },

  tick(field) {
    const box = control("input", field, { type: "checkbox", onchange: () => field.changed?.(box.checked) });
    return wrap(field, { read: () => (box.checked ? "true" : ""), write: (value) => {
      box.checked = value === "true";
      field.changed?.(box.checked);
    } }, box);
  },

  // Several boxes below one question. Their ids begin with a digit or a letter, as it happens; that each has a name of its
  // own is a guess.
  boxes(field) {
    const meta = field.id.split("--").pop();
    const boxes = field.options.map((text) => [make("input", { type: "checkbox", id: `${hexOf(text)}-${meta}`, name: field.grid ? undefined : `${hexOf(text)}-${meta}`, onchange: (event) => {
      if (event.target.checked && !field.several) for (const [box] of boxes) box.checked = box === event.target;
    } }), text]);
    const all = () => boxes.filter(([box]) => box.checked).map(([, text]) => text);
    const cells = boxes.map(([box, text]) => make("div", field.grid ? { role: "gridcell" } : {}, box, make("label", { for: box.id, class: "choice" }, text)));
    return wrap({ ...field, legend: true }, { read: () => (field.several ? all() : (all()[0] ?? "")), write: (value) => boxes.forEach(([box, text]) => (box.checked = [value].flat().includes(text))) },
      ...(field.grid ? [make("fieldset", {}, make("div", { role: "grid" }, ...cells.map((cell) => make("div", { role: "row" }, cell))))] : cells));
  },

  // A button with a list, and a field that holds the choice's id. Where that field lies is a guess: behind the button.
  select(field) {
    const none = t("Select One", "Selecione um(a)");
    let chosen = "";
    const held = make("input", { type: "text", tabindex: "-1" });
    const show = (text) => {
      chosen = text;
      button.textContent = text || none;
      button.value = held.value = text && hexOf(text);
      button.setAttribute("aria-label", [!field.own && field.label, text || none, field.needed && t("Required", "Obrigatório")].filter(Boolean).join(" "));
    };
    const pick = (text) => {
      show(text);
      popup.close();
      field.changed?.(text);
    };
    const button = make("button", { id: field.id, type: "button", "aria-haspopup": "listbox", onclick: () => {
      if (popup.owner === button) return popup.close();
      popup.open(button, make("ul", { role: "listbox", id: `list-${nextNumber()}` }, make("li", { role: "option", id: "select-one", "aria-disabled": "true" }, none),
        ...field.options.map((text) => make("li", { role: "option", id: hexOf(text), "data-value": hexOf(text), onclick: () => pick(text) }, make("div", {}, text)))));
      button.setAttribute("aria-expanded", "true");
      button.setAttribute("aria-controls", popup.list.id);
    } });
    show("");
    return wrap(field, { read: () => chosen, write: show }, make("div", { class: "select" }, button, held));
  },

  // Search and pick. `options` is a list, or an object of lists that open one behind the other; `searched` shows nothing
  // before a search. A search starts only with Enter. Of a long list only the entries around those in view exist.
  prompt(field) {
    const atOnce = 13, height = 32;
    const picks = [];
    const id = `m${nextNumber()}`;
    const list = make("ul", A("selectedItemList", { role: "listbox" }));
    const draw = () => list.replaceChildren(...picks.map((text) => make("li", A("menuItem"), make("div", A("selectedItem", { role: "option" }),
      make("div", A("DELETE_charm", { "aria-hidden": "true", onclick: () => (picks.splice(picks.indexOf(text), 1), draw()) })), make("p", A("promptOption"), text)))));
    const pick = (text) => {
      if (!field.several) picks.length = 0;
      if (picks.includes(text)) picks.splice(picks.indexOf(text), 1);
      else picks.push(text);
      input.value = "";
      if (!field.several) popup.close();
      draw();
    };
    const leaves = (options) => (Array.isArray(options) ? options : Object.values(options).flatMap(leaves));
    const show = (options) => {
      const last = Array.isArray(options);
      const texts = last ? options : Object.keys(options);
      // An entry with more behind it, and the one that says that nothing was found, are guesses beside their text.
      const entry = (text, place) => make("div", A("menuItem", { role: "option", "aria-setsize": texts.length, "aria-posinset": place + 1, style: `top:${place * height}px`,
        onclick: () => (last ? pick(text) : setTimeout(() => show(options[text]), 200)) }), last
        ? make("div", A("promptLeafNode"), make("input", A("radioBtn", { type: field.several ? "checkbox" : "radio", checked: picks.includes(text), tabindex: "-1" })), make("div", A("promptOption"), text))
        : make("div", A("promptOption"), text));
      const drawn = new Map();
      const inner = make("div", { style: `position:relative;height:${texts.length * height}px` });
      const box = make("div", A("activeListContainer", { role: "listbox", onscroll: () => setTimeout(fill, 60) }), texts.length ? inner : make("div", A("menuItem", { role: "option" }), make("div", A("promptOption"), t("No Items.", "Nenhum item."))));
      const fill = () => {
        const first = Math.max(0, Math.min(Math.floor(box.scrollTop / height) - 1, texts.length - atOnce));
        for (const [place, element] of drawn) if (place < first || place >= first + atOnce) (element.remove(), drawn.delete(place));
        for (let place = first; place < Math.min(first + atOnce, texts.length); ++place) {
          if (drawn.has(place)) continue;
          drawn.set(place, entry(texts[place], place));
          inner.append(drawn.get(place));
        }
      };
      fill();
      popup.open(container, make("div", A("responsiveMonikerPrompt", { "data-associated-widget": id, "data-automation-type": field.several ? "multiSelectPrompt" : "singleSelectPrompt" }), box));
    };
    const open = () => popup.owner !== container && show(field.searched ? [] : field.options);
    const input = control("input", field, { placeholder: t("Search", "Pesquisar"), autocomplete: "off", onclick: open, onkeydown: (event) => {
      if (event.key !== "Enter") return;
      event.preventDefault();
      const text = input.value.trim().toLowerCase();
      setTimeout(() => show(leaves(field.options).filter((option) => option.toLowerCase().includes(text))), 400);
    } });
    const container = make("div", A("multiselectInputContainer"), input, list, make("span", A("promptIcon", { onclick: open })));
    return wrap(field, { read: () => (field.several ? [...picks] : (picks[0] ?? "")), write: (value) => (picks.splice(0, picks.length, ...[value].flat().filter(Boolean)), draw()) }, make("div", A("multiSelectContainer", { id }), container));
  },

  // Separate inputs for month, day and year that listen to keys only: text that is inserted doesn't arrive.
  date(field) {
    const parts = field.parts.map((part) => {
      const length = part === "Year" ? 4 : 2;
      const hint = { Month: "MM", Day: "DD", Year: "YYYY" }[part];
      const input = make("input", A(`dateSection${part}-input`, { id: `${field.id}-dateSection${part}-input`, type: "text", role: "spinbutton", inputmode: "numeric", "aria-label": { Month: t("Month", "Mês"), Day: t("Day", "Dia"), Year: t("Year", "Ano") }[part] }));
      const display = make("div", A(`dateSection${part}-display`, { "aria-hidden": "true" }), hint);
      const show = (text) => {
        input.value = text;
        display.textContent = text ? "" : hint;
        input.setAttribute("aria-valuenow", text ? String(Number(text)) : "");
      };
      input.onbeforeinput = (event) => event.preventDefault();
      input.onkeydown = (event) => {
        const all = input.selectionStart === 0 && input.selectionEnd === input.value.length;
        if (event.key === "Backspace") show("");
        else if (/^\d$/.test(event.key)) show(all || input.value.length >= length ? event.key : input.value + event.key);
        input.setSelectionRange(input.value.length, input.value.length);
      };
      return { input, show, whole: make("span", { class: "date-part" }, display, input) };
    });
    return wrap({ ...field, legend: true }, {
      read: () => (parts.some(({ input }) => !input.value) ? "" : parts.map(({ input }) => input.value.padStart(2, "0")).join("/")),
      write: (value) => value.split("/").forEach((text, place) => parts[place]?.show(text)),
    }, make("div", A("dateInputWrapper", { role: "group", id: field.id }), ...parts.flatMap(({ whole }, place) => (place ? ["/", whole] : [whole]))), make("div", A("dateIcon", { role: "button", tabindex: "0", "aria-label": t("Calendar", "Calendário") })));
  },
};

// ---- what stands around several ----

const headingId = (title) => `${title.replaceAll(" ", "-")}-section`;

// Fields that belong together.
function group(title, fields) {
  const part = fields[0].name.split("--").slice(0, -1).join("--");
  return Object.assign(make("div", { role: "group", "aria-labelledby": title ? headingId(title) : undefined }, ...(title ? [make("h4", { id: headingId(title) }, title)] : []), make("div", { "data-fkit-id": `${part}--null` }, ...fields)), { fields });
}

// Repeated parts of a form: panels that are added and deleted one by one. Only their names tell what a part is for, and
// between their numbers are gaps. Of some, employers want at least one: it can't be deleted.
function section({ name, title, fields, first, atLeast = 0 }) {
  const panels = make("div");
  let number = first;
  const name_ = (place) => `${title.replaceAll(" ", "-")}-${place}-panel`;
  const tidy = () => {
    [...panels.children].forEach((panel, place) => {
      panel.setAttribute("aria-labelledby", name_(place + 1));
      Object.assign(panel.firstChild, { id: name_(place + 1), textContent: `${title} ${place + 1}` });
      if (place < atLeast) panel.querySelector(":scope > button")?.remove();
    });
    add.textContent = panels.children.length ? t("Add Another", "Adicionar outro") : t("Add", "Adicionar");
  };
  const append = (values = {}) => {
    const key = `${name}-${number}`;
    number += 9;
    const within = make("div", { "data-fkit-id": `${key}--null` });
    const panel = make("div", { role: "group" }, make("h5"), make("button", { type: "button", class: "plain", onclick: () => setTimeout(() => (panel.remove(), tidy()), 150) }, t("Delete", "Excluir")), within);
    if (values.old && standIn.obstacles.has("keeps-old")) panel.children[1].remove();
    panel.fields = fields((meta) => `${key}--${meta}`, (meta) => panel.fields.find((field) => field.name.endsWith(`--${meta}`)));
    within.append(...panel.fields);
    for (const field of panel.fields) if (values.old?.[field.name.split("--")[1]]) field.write(values.old[field.name.split("--")[1]]);
    panels.append(panel);
    tidy();
  };
  const shown = (panel) => panel.fields.filter((field) => field.isConnected);
  const add = make("button", A("add-button", { type: "button", onclick: () => setTimeout(append, 200) }));
  const box = make("div", { role: "group", "aria-labelledby": headingId(title) }, make("h4", { id: headingId(title) }, title), panels, add);
  for (let i = 0; i < atLeast; ++i) append();
  tidy();
  return Object.assign(box, {
    name,
    inner: () => [...panels.children].flatMap(shown),
    read: () => [...panels.children].map((panel) => Object.fromEntries(shown(panel).map((field) => [field.name.split("--")[1], field.read()]))),
    write(items) {
      panels.replaceChildren();
      for (const old of items) append({ old });
      while (panels.children.length < atLeast) append();
    },
  });
}

// A box for files. A file leaves at once; several may lie there, also of the same name. A message for screen readers
// stands beside it at first.
function upload({ name, title, id, needed, address }) {
  const files = [];
  const items = make("div");
  const show = (file, state, old = false) => {
    const said = state === "successful" ? t("Successfully Uploaded!", "Carregado com sucesso!") : t("Upload failed", "Falha ao carregar");
    const notice = make("div", A("ariaLiveMessage", { role: "alert" }), `${file.name} ${said}`);
    const item = make("div", A("file-upload-item"), ...(old ? [] : [notice]), make("div", A("file-upload-item-name"), file.name), make("div", {}, "74.16 KB"), make("div", A(`file-upload-${state}`), said),
      ...(old && standIn.obstacles.has("keeps-old") ? [] : [make("button", A("delete-file", { type: "button", class: "plain", title: t("Delete", "Excluir"), "aria-label": `${t("Delete", "Excluir")} ${file.name}`, onclick: () => (files.splice(files.indexOf(file), 1), item.remove()) }))]));
    items.append(item);
    setTimeout(() => notice.remove(), 4000);
  };
  const input = make("input", A("file-upload-input-ref", { type: "file", multiple: true, class: "visually-hidden", onchange: async () => {
    for (const chosen of [...input.files]) {
      const body = new FormData();
      body.append("file", chosen);
      const answer = await fetch(address, { method: "POST", body }).catch(() => null);
      const file = { name: chosen.name, address: answer?.ok ? (await answer.json()).address : "" };
      if (file.address) files.push(file);
      show(file, file.address ? "successful" : "failed");
    }
    input.value = "";
  } }));
  const zone = make("div", A("file-upload-drop-zone"), t("Drop files here or ", "Solte os arquivos aqui ou "), make("button", A("select-files", { type: "button", class: "plain", onclick: () => input.click() }), t("Select files", "Selecionar arquivos")));
  const box = make("div", { role: "group", "aria-labelledby": headingId(title) }, make("h4", { id: headingId(title) }, title), make("label", {}, t("Upload a file (5MB max)", "Carregue um arquivo (máx. 5 MB)"), ...star(needed)), make("div", A(id), zone, input, items));
  return Object.assign(box, { name, label: title, needed, read: () => files.map((file) => file.address), write: (saved) => saved.forEach((known) => {
    const file = { address: known, name: decodeURIComponent(known.split("/").pop()) };
    files.push(file);
    show(file, "successful", true);
  }) });
}
