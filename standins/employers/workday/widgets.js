// Workday's own controls. Each is a wrapper element with `read()`, `write(value)` and `needed`. Lists open at the end of
// the body, outside the step.
const { make } = standIn;
const t = (english, portuguese) => words[document.documentElement.lang.slice(0, 2)]?.[english] ?? standIn.t(english, portuguese);
const A = (id, more = {}) => ({ "data-automation-id": id, ...more });

// A list below an element; only one is open at a time.
const popup = {
  close() {
    document.querySelector(".popup")?.remove();
    popup.owner?.setAttribute("aria-expanded", "false");
    popup.owner = undefined;
  },
  open(owner, ...content) {
    popup.close();
    const { left, bottom, width } = owner.getBoundingClientRect();
    const list = make("div", { class: "popup", id: "popup-list", role: "listbox", style:
      `left:${left + scrollX}px;top:${bottom + scrollY}px;width:${Math.max(width, 240)}px` }, ...content);
    document.body.append(list);
    owner.setAttribute("aria-expanded", "true");
    owner.setAttribute("aria-controls", list.id);
    popup.owner = owner;
  },
};
addEventListener("mousedown", (event) => {
  if (!event.target.closest(".popup") && !popup.owner?.contains(event.target)) popup.close();
}, true);
addEventListener("keydown", (event) => event.key === "Escape" && popup.close(), true);

// The wrapper: its label, the control, and where an error appears.
function wrap({ id, label, needed }, control, methods, labelled = id) {
  const meta = id.split("--").pop();
  const box = make("div", A(`formField-${meta}`, { "data-fkit-id": id }),
    make("label", { for: labelled }, label, ...(needed ? [make("abbr", { title: "required" }, "*")] : [])), control);
  return Object.assign(box, { id: "", needed, label, name: id, ...methods });
}

const widgets = {
  text(field) {
    const input = make(field.kind === "area" ? "textarea" : "input", { id: field.id, type: field.kind === "area" ? undefined : "text", "aria-required": String(Boolean(field.needed)) });
    return wrap(field, input, { read: () => input.value.trim(), write: (value) => (input.value = value) });
  },
  area: (field) => widgets.text(field),

  yesno(field) {
    const choices = [["true", t("Yes", "Sim")], ["false", t("No", "Não")]].map(([value, text], place) =>
      [make("input", { type: "radio", id: `${field.id}-${place}`, name: field.id.split("--").pop(), value }), make("label", { for: `${field.id}-${place}`, class: "choice", style: "display:inline" }, text)]);
    const group = make("fieldset", {}, make("legend", {}, field.label, field.needed ? "*" : ""), ...choices.flat());
    const box = wrap(field, group, {
      read: () => group.querySelector(":checked")?.value ?? "",
      write: (value) => group.querySelectorAll("input").forEach((radio) => (radio.checked = radio.value === value)),
    });
    box.querySelector("label[for]").remove();
    return box;
  },

  tick(field) {
    const box = make("input", { type: "checkbox", id: field.id, onchange: () => field.changed?.(box.checked) });
    const whole = wrap(field, box, { read: () => (box.checked ? "true" : ""), write: (value) => {
      box.checked = value === "true";
      field.changed?.(box.checked);
    } });
    return whole;
  },

  // Boxes of which only one may be ticked.
  oneOf(field) {
    const boxes = field.options.map((text, place) => make("input", { type: "checkbox", id: `${field.id}-${place}`, name: field.id.split("--").pop(), value: text, onchange: (event) => {
      if (event.target.checked) boxes.forEach((box) => (box.checked = box === event.target));
    } }));
    const group = make("fieldset", { "data-fkit-id": field.id }, make("legend", {}, field.label, field.needed ? "*" : ""),
      ...boxes.map((box) => make("div", {}, box, make("label", { for: box.id, class: "choice", style: "display:inline" }, box.value))));
    const whole = wrap(field, group, { read: () => boxes.find((box) => box.checked)?.value ?? "", write: (value) => boxes.forEach((box) => (box.checked = box.value === value)) });
    whole.querySelector("label[for]").remove();
    return whole;
  },

  select(field) {
    const none = t("Select One", "Selecione um(a)");
    let chosen = "";
    const show = (text) => {
      chosen = text;
      button.textContent = text || none;
      button.setAttribute("aria-label", `${field.label} ${text || none}${field.needed ? ` ${t("Required", "Obrigatório")}` : ""}`);
    };
    const button = make("button", { id: field.id, type: "button", "aria-haspopup": "listbox", "aria-expanded": "false", onclick: () =>
      popup.owner === button ? popup.close() : popup.open(button, ...["", ...field.options].map((text) => make("div", { role: "option", "aria-selected": String(text === chosen), onclick: () => {
        show(text);
        popup.close();
        field.changed?.(text);
      } }, text || none))) });
    show("");
    return wrap(field, button, { read: () => chosen, write: show });
  },

  // Search and pick. `options` is a list, or an object of lists that open one behind the other; `searched` shows nothing
  // before a search. A search starts only with Enter. Picks stay as chips.
  prompt(field) {
    const picks = [];
    const list = make("ul", A("selectedItemList", { style: "list-style:none;margin:0;padding:0" }));
    const draw = () => list.replaceChildren(...picks.map((text) => make("li", {}, make("div", A("selectedItem", { title: text }), text,
      make("button", A("DELETE_charm", { type: "button", "aria-label": t("remove", "remover"), onclick: () => (picks.splice(picks.indexOf(text), 1), draw()) }), "×")))));
    const pick = (text) => {
      if (!field.several) picks.length = 0;
      if (!picks.includes(text)) picks.push(text);
      input.value = "";
      popup.close();
      draw();
    };
    const leaves = (options) => (Array.isArray(options) ? options : Object.values(options).flatMap(leaves));
    const show = (options) => {
      const texts = Array.isArray(options) ? options : Object.keys(options);
      popup.open(container, ...(texts.length ? texts : [t("No Items.", "Nenhum item.")]).map((text) =>
        texts.length ? make("div", { role: "option", onclick: () => (Array.isArray(options) ? pick(text) : setTimeout(() => show(options[text]), 200)) },
          make("div", A("promptOption", { "data-automation-label": text }), text)) : make("div", { style: "padding:.5rem" }, text)));
    };
    const input = make("input", { id: field.id, type: "text", placeholder: t("Search", "Pesquisar"), autocomplete: "off", "aria-required": String(Boolean(field.needed)),
      onclick: () => popup.owner !== container && show(field.searched ? [] : field.options),
      onkeydown: (event) => {
        if (event.key !== "Enter") return;
        event.preventDefault();
        const text = input.value.trim().toLowerCase();
        setTimeout(() => show(leaves(field.options).filter((option) => option.toLowerCase().includes(text))), 400);
      } });
    const container = make("div", A("multiselectInputContainer"), input);
    const box = wrap(field, make("div", A("multiSelectContainer"), list, container), {
      read: () => (field.several ? [...picks] : (picks[0] ?? "")),
      write: (value) => (picks.splice(0, picks.length, ...[value].flat().filter(Boolean)), draw()),
    });
    return box;
  },

  // Separate inputs for month, day and year that listen to keys only: text that is inserted doesn't arrive.
  date(field) {
    const parts = field.parts.map((part) => {
      const length = part === "Year" ? 4 : 2;
      const input = make("input", A(`dateSection${part}-input`, { id: `${field.id}-dateSection${part}-input`, type: "text", role: "spinbutton", inputmode: "numeric",
        "aria-label": { Month: t("Month", "Mês"), Day: t("Day", "Dia"), Year: t("Year", "Ano") }[part], placeholder: part === "Year" ? "YYYY" : part === "Day" ? "DD" : "MM" }));
      input.onbeforeinput = (event) => event.preventDefault();
      input.onkeydown = (event) => {
        const all = input.selectionStart === 0 && input.selectionEnd === input.value.length;
        if (event.key === "Backspace") input.value = "";
        else if (/^\d$/.test(event.key)) {
          input.value = all || input.value.length >= length ? event.key : input.value + event.key;
          input.setAttribute("aria-valuenow", String(Number(input.value)));
          input.setSelectionRange(input.value.length, input.value.length);
        }
      };
      return input;
    });
    const box = make("div", A("dateInputWrapper", { role: "group" }), ...parts.flatMap((input, place) => (place ? ["/", input] : [input])));
    return wrap(field, box, {
      read: () => (parts.some((input) => !input.value) ? "" : parts.map((input) => input.value.padStart(2, "0")).join("/")),
      write: (value) => value.split("/").forEach((text, place) => parts[place] && (parts[place].value = text)),
    }, parts[0].id);
  },
};

// Repeated parts of a form: panels that are added and deleted one by one.
function section({ name, title, fields, first = 0 }) {
  const panels = make("div");
  const titleId = `${name}-section`;
  let number = 0;
  const caption = () => (add.textContent = panels.children.length ? t("Add Another", "Adicionar outro") : t("Add", "Adicionar"));
  const append = (values = {}) => {
    const key = `${name}-${++number}`;
    const headingId = `${key}-heading`;
    const panel = make("div", { role: "group", "aria-labelledby": headingId, "data-fkit-id": `${key}--null` },
      make("h4", { id: headingId, style: "display:inline" }, `${title} ${panels.children.length + 1}`),
      make("button", { type: "button", class: "plain", onclick: () => setTimeout(() => (panel.remove(), caption()), 150) }, t("Delete", "Excluir")));
    if (values.old && standIn.obstacles.has("keeps-old")) panel.lastChild.remove();
    panel.fields = fields((meta) => `${key}--${meta}`, (meta) => panel.fields.find((field) => field.name.endsWith(`--${meta}`)));
    panel.append(...panel.fields);
    for (const field of panel.fields) if (values.old?.[field.name.split("--")[1]]) field.write(values.old[field.name.split("--")[1]]);
    panels.append(panel);
    caption();
  };
  const add = make("button", A("add-button", { type: "button", onclick: () => setTimeout(append, 200) }));
  caption();
  const box = make("div", { role: "group", "aria-labelledby": titleId }, make("h3", { id: titleId }, title), panels, add);
  for (let i = 0; i < first; ++i) append();
  return Object.assign(box, {
    name,
    inner: () => [...panels.children].flatMap((panel) => panel.fields.filter((field) => !field.hidden)),
    read: () => [...panels.children].map((panel) => Object.fromEntries(panel.fields.filter((field) => !field.hidden).map((field) => [field.name.split("--")[1], field.read()]))),
    write: (items) => (panels.replaceChildren(), items.forEach((old) => append({ old }))),
  });
}

// The résumé's box. A file leaves at once; several may lie there, also of the same name.
function upload({ address }) {
  const files = [];
  const items = make("div");
  const show = (file, state, old = false) => {
    const item = make("div", A("file-upload-item"), file.name, make("div", A(`file-upload-${state}`), state === "successful" ? t("Successfully Uploaded!", "Carregado com sucesso!") : t("Upload failed", "Falha ao carregar")),
      old && standIn.obstacles.has("keeps-old") ? "" : make("button", { type: "button", class: "plain", "aria-label": `${t("Delete", "Excluir")} ${file.name}`, onclick: () => (files.splice(files.indexOf(file), 1), item.remove()) }, t("Delete", "Excluir")));
    items.append(item);
  };
  const input = make("input", A("file-upload-input-ref", { type: "file", class: "visually-hidden", onchange: async () => {
    const chosen = input.files[0];
    if (!chosen) return;
    const body = new FormData();
    body.append("file", chosen);
    const answer = await fetch(address, { method: "POST", body }).catch(() => null);
    const file = { name: chosen.name, address: answer?.ok ? (await answer.json()).address : "" };
    if (file.address) files.push(file);
    show(file, file.address ? "successful" : "failed");
    input.value = "";
  } }));
  const box = make("div", A("resumeUpload", { role: "group", "aria-labelledby": "resume-heading" }), make("h3", { id: "resume-heading" }, t("Resume/CV", "Currículo"), make("abbr", { title: "required" }, "*")),
    make("p", {}, t("Upload a file (5MB max)", "Carregue um arquivo (máx. 5 MB)")), items, input, make("button", A("select-files", { type: "button", class: "plain", onclick: () => input.click() }), t("Select files", "Selecionar arquivos")));
  return Object.assign(box, { name: "resume", label: t("Resume/CV", "Currículo"), needed: true, read: () => files.map((file) => file.address), write: (saved) => saved.forEach((address) => {
    const file = { address, name: decodeURIComponent(address.split("/").pop()) };
    files.push(file);
    show(file, "successful", true);
  }) });
}
