// The site's custom elements. Their insides lie in open shadow roots, so that the document itself holds hardly an input.
// What the program uses of them was read in saved pages. Guessed: what the elements without a shadow of their own in those
// pages do with their slots, how the search for places answers, the list of country codes, the insides of checkboxes, ids
// of fields that had none in those pages.
//
// Each field has `value` and `check()`, which shows what is missing.
const { make, t } = standIn;
let elements = 0;
const styles = () => make("link", { rel: "stylesheet", href: "/stand-in/common/look.css" });
const define = (name, kind) => customElements.define(name, kind);

// An element that only places what it is given.
const frame = (name, ...slots) =>
  define(name, class extends HTMLElement {
    connectedCallback() {
      this.style.display = "block";
      if (!this.shadowRoot) this.attachShadow({ mode: "open" }).append(...slots.map((slot) => make("slot", slot ? { name: slot } : {})));
    }
  });
frame("spl-internal-form-field", "label", "", "error-msg");
frame("spl-dropdown", "trigger", "menu");
frame("spl-typography-label", "");

class Field extends HTMLElement {
  connectedCallback() {
    if (this.shadowRoot) return;
    this.needed = this.hasAttribute("required");
    this.style.display = "block";
    this.attachShadow({ mode: "open" }).append(styles(), ...this.draw());
  }
  // The class speaks of "required" around the labels of all fields.
  title(...words) {
    return make("span", { class: "c-spl-form-field-label-required-group" }, ...words,
      ...(this.needed ? [make("span", { class: "c-spl-form-field-required-mark", "aria-hidden": "true" }, "*")] : []));
  }
  field(input, label = this.getAttribute("label")) {
    this.input = input;
    input.id = this.id || `spl-form-element_${++elements}`;
    this.box = make("spl-internal-form-field", {}, make("label", { slot: "label", for: input.id }, this.title(label)), input);
    return this.box;
  }
  get value() {
    return this.input?.value.trim() ?? "";
  }
  set value(text) {
    this.input.value = text;
  }
  check() {
    this.oninput = this.onclick = () => this.check();  // from now on at once
    const missing = this.needed && !this.value;
    this.shadowRoot.querySelectorAll("[role=alert]").forEach((old) => old.remove());
    if (missing) (this.box ?? this.shadowRoot).append(make("div", { slot: "error-msg", role: "alert" }, t("This field is required", "Este campo é obrigatório")));
    this.input?.setAttribute("aria-invalid", String(missing));
    return !missing;
  }
}

define("spl-input", class extends Field {
  draw() {
    const controls = this.getAttribute("menu");
    return [this.field(make("input", { type: this.getAttribute("type") ?? "text", class: "c-spl-input", "aria-required": this.needed && "true",
      ...(controls && { role: "combobox", "aria-controls": controls, "aria-expanded": "false", autocomplete: "off" }) }))];
  }
});
define("spl-textarea", class extends Field {
  draw() {
    return [this.field(make("textarea", { class: "c-spl-textarea", "aria-required": this.needed && "true" }))];
  }
});
define("spl-checkbox", class extends Field {
  draw() {
    this.input = make("input", { id: `checkbox-${++elements}`, type: "checkbox" });
    return [make("label", { for: this.input.id, class: "choice" }, this.input, " ", this.title(this.getAttribute("label")))];
  }
  get value() {
    return this.input.checked ? "true" : "";
  }
});

// Each entry of a list is a shadow within a shadow.
define("spl-dropdown-item", class extends HTMLElement {
  connectedCallback() {
    if (!this.shadowRoot) this.attachShadow({ mode: "open" }).append(make("div", { role: "option", style: "padding:.4rem;cursor:pointer" }, make("slot")));
  }
});
define("spl-select-option", class extends HTMLElement {
  connectedCallback() {
    if (!this.shadowRoot) this.attachShadow({ mode: "open" }).append(make("spl-dropdown-item", {}, make("slot")));
    this.style.display = "block";
  }
});
const menuOf = () => make("div", { slot: "menu", id: `menu-${++elements}`, role: "listbox", style: "background:#fff;border:1px solid #9aa5b1", hidden: true });

// A search for places. Its list lies one shadow root further out than the field that names it. Who finds nothing there can
// write the place himself.
define("spl-autocomplete", class extends Field {
  draw() {
    const menu = menuOf();
    const search = make("spl-input", { slot: "trigger", label: this.getAttribute("label"), menu: menu.id, required: this.needed });
    const show = (open) => {
      menu.hidden = !open;
      search.input.setAttribute("aria-expanded", String(open));
    };
    const option = (words, onclick, value = words) => make("spl-select-option", { value, onclick }, words);
    this.picked = "";
    search.addEventListener("input", async () => {
      this.picked = "";
      const mine = (this.turn = (this.turn ?? 0) + 1);
      const found = await findPlaces(search.value);
      if (mine !== this.turn) return;
      menu.replaceChildren(...found.map((place) => option(place, () => {
        this.picked = search.value = place;
        show(false);
      })), option(t("Enter your location manually", "Informar a localização manualmente"), () => this.byHand(), "goToManualLocationMode"));
      show(true);
    });
    this.search = search;
    return [make("spl-dropdown", {}, search, menu)];
  }
  byHand() {
    const parts = [["manual-location-country", t("Country", "País")], ["manual-location-city", t("City", "Cidade")]].map(([id, label]) => make("spl-input", { id, label, required: true }));
    this.shadowRoot.replaceChildren(styles(), ...parts);
    this.parts = parts;
  }
  get value() {
    return this.parts ? this.parts.map((part) => part.value).filter(Boolean).reverse().join(", ") : this.picked;
  }
  check() {
    return this.parts ? this.parts.map((part) => part.check()).every(Boolean) : super.check();
  }
});
define("spl-phone-field", class extends Field {
  draw() {
    const menu = menuOf();
    const code = make("button", { type: "button", class: "plain", role: "combobox", "aria-label": "Country code", "aria-controls": menu.id, "aria-expanded": "false",
      onclick: () => ((menu.hidden = !menu.hidden), code.setAttribute("aria-expanded", String(!menu.hidden))) }, "+1");
    for (const [name, digits] of [["Brazil", "55"], ["Germany", "49"], ["Portugal", "351"], ["United States", "1"]])
      menu.append(make("spl-select-option", { onclick: () => {
        code.textContent = `+${digits}`;
        menu.hidden = true;
        code.setAttribute("aria-expanded", "false");
      } }, `${name} +${digits}`));
    this.code = code;
    const box = this.field(make("input", { type: "tel", class: "c-spl-input", "aria-required": this.needed && "true" }));
    this.input.before(code, menu);
    menu.removeAttribute("slot");
    return [box];
  }
  get value() {
    const text = super.value;
    return !text || text.startsWith("+") ? text : `${this.code.textContent} ${text}`;
  }
  set value(text) {
    this.input.value = text;
  }
});

// There is no input behind these.
define("spl-radio", class extends HTMLElement {
  connectedCallback() {
    if (this.shadowRoot) return;
    this.setAttribute("role", "radio");
    this.setAttribute("tabindex", "0");
    this.setAttribute("aria-checked", "false");
    this.style.cssText = "display:block;padding:.3rem 0;cursor:pointer";
    this.attachShadow({ mode: "open" }).append(make("span", { style: "display:inline-block;width:.8rem;height:.8rem;margin-right:.4rem;border:1px solid #9aa5b1;border-radius:50%" }), make("span", {}, this.getAttribute("label")));
    this.onclick = () => this.parentElement.choose(this);
  }
});
define("spl-radio-group", class extends Field {
  draw() {
    this.id ||= `E_${++elements}`;
    this.box = make("spl-internal-form-field", {}, make("label", { slot: "label", for: this.id, class: "question" }, make("spl-typography-label", {}, make("slot", { name: "label-content" }),
      ...(this.needed ? [make("span", { "aria-hidden": "true" }, "*")] : []))), make("fieldset", { role: "radiogroup", "aria-required": String(this.needed) }, make("slot")));
    return [this.box];
  }
  choose(chosen) {
    for (const option of this.querySelectorAll("spl-radio")) {
      option.setAttribute("aria-checked", String(option === chosen));
      option.shadowRoot.firstChild.style.background = option === chosen ? "#2563eb" : "";
    }
    this.chosen = chosen.getAttribute("label");
    this.dispatchEvent(new Event("change", { bubbles: true, composed: true }));
  }
  get value() {
    return this.chosen ?? "";
  }
});

// Takes the file out of its input at once, and names it half a second later.
define("spl-dropzone", class extends HTMLElement {
  connectedCallback() {
    if (this.shadowRoot) return;
    this.style.display = "block";
    this.list = make("ul");
    this.value = "";
    const input = make("input", { type: "file", id: `file-${++elements}`, style: "display:none", onchange: () => {
      const file = input.files[0];
      input.value = "";
      if (file) this.upload?.(file);
    } });
    this.attachShadow({ mode: "open" }).append(styles(),
      make("label", { for: input.id, class: "choice", style: "display:block;padding:1rem;border:1px dashed #9aa5b1;cursor:pointer" }, t("Choose a file or drop it here", "Escolha um arquivo ou solte aqui")), input, this.list);
  }
  name(text) {
    setTimeout(() => this.list.replaceChildren(make("li", {}, make("span", { class: "c-spl-file-list-item-name" }, text))), 500);
  }
  check() {
    const good = !this.hasAttribute("required") || Boolean(this.value);
    this.style.outline = good ? "" : "1px solid #c81e1e";
    return good;
  }
});

// A light box around a real button in the shadow.
define("spl-button", class extends HTMLElement {
  connectedCallback() {
    if (!this.shadowRoot) this.attachShadow({ mode: "open" }).append(styles(), make("button", { type: "button" }, make("slot")));
  }
});
