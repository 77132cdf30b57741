// The site's custom elements. Their insides lie in open shadow roots, so that the document itself holds no input. Each has
// `value` and `check()`, which shows what is missing.
const { make, t } = standIn;
let elements = 0;

class Field extends HTMLElement {
  connectedCallback() {
    if (this.shadowRoot) return;
    this.key = `spl-form-element_${++elements}`;
    this.label = this.getAttribute("label") + (this.hasAttribute("required") ? " *" : "");
    this.attachShadow({ mode: "open" }).append(make("link", { rel: "stylesheet", href: "/stand-in/common/look.css" }), ...this.draw(),
      (this.error = make("div", { class: "c-spl-form-element-error error", id: `${this.key}-error`, hidden: true })));
    this.style.display = "block";
  }
  get value() {
    return this.input?.value.trim() ?? "";
  }
  set value(text) {
    this.input.value = text;
  }
  check() {
    this.oninput = this.onclick = () => this.check();  // from now on at once
    const missing = this.hasAttribute("required") && !this.value;
    this.error.hidden = !missing;
    this.error.textContent = t("This field is required", "Este campo é obrigatório");
    this.input?.setAttribute("aria-invalid", String(missing));
    return !missing;
  }
  labelled(input) {
    this.input = input;
    return [make("label", { for: this.key, class: "c-spl-form-element-label" }, this.label), input];
  }
}

customElements.define("spl-input", class extends Field {
  draw() {
    return this.labelled(make("input", { id: this.key, type: this.getAttribute("type") ?? "text", class: "c-spl-input", "aria-required": String(this.hasAttribute("required")) }));
  }
});
customElements.define("spl-textarea", class extends Field {
  draw() {
    return this.labelled(make("textarea", { id: this.key, class: "c-spl-textarea" }));
  }
});
customElements.define("spl-checkbox", class extends Field {
  draw() {
    this.input = make("input", { id: this.key, type: "checkbox" });
    return [make("label", { for: this.key, class: "choice" }, this.input, ` ${this.label}`)];
  }
  get value() {
    return this.input.checked ? "true" : "";
  }
});
// A search for places; its list lies in the same shadow root.
customElements.define("spl-autocomplete", class extends Field {
  draw() {
    const list = make("div", { id: `${this.key}-list`, role: "listbox", style: "background:#fff;border:1px solid #9aa5b1", hidden: true });
    this.picked = "";
    const input = make("input", { id: this.key, role: "combobox", "aria-expanded": "false", "aria-controls": list.id, autocomplete: "off", oninput: async () => {
      this.picked = "";
      const found = await findPlaces(input.value.toLowerCase());
      list.hidden = !found.length;
      input.setAttribute("aria-expanded", String(!list.hidden));
      list.replaceChildren(...found.map((place) => make("spl-select-option", { role: "option", style: "display:block;padding:.4rem;cursor:pointer", onclick: () => {
        this.picked = input.value = place;
        list.hidden = true;
        input.setAttribute("aria-expanded", "false");
      } }, place)));
    } });
    return [...this.labelled(input), list];
  }
  get value() {
    return this.picked;
  }
});
customElements.define("spl-radio", class extends HTMLElement {
  connectedCallback() {
    if (this.shadowRoot) return;
    this.button = make("div", { role: "radio", tabindex: "0", "aria-checked": "false", style: "display:inline-block;margin:.25rem .5rem 0 0;padding:.4rem 1rem;border:1px solid #9aa5b1;border-radius:4px;cursor:pointer" }, this.textContent);
    this.attachShadow({ mode: "open" }).append(this.button);
    this.onclick = () => this.parentElement.choose(this);
  }
});
customElements.define("spl-radio-group", class extends Field {
  draw() {
    return [make("fieldset", { role: "radiogroup", "aria-labelledby": `${this.key}-legend` }, make("legend", { id: `${this.key}-legend` }, this.label), make("slot"))];
  }
  choose(chosen) {
    for (const option of this.children) {
      option.button.setAttribute("aria-checked", String(option === chosen));
      option.button.style.outline = option === chosen ? "2px solid #2563eb" : "";
    }
    this.chosen = chosen.textContent;
    this.dispatchEvent(new Event("change", { bubbles: true }));
  }
  get value() {
    return this.chosen ?? "";
  }
});
// A file leaves at once; only then its name shows.
customElements.define("spl-dropzone", class extends HTMLElement {
  connectedCallback() {
    if (this.shadowRoot) return;
    this.list = make("div", { class: "c-spl-file-list" });
    const input = make("input", { type: "file", style: "display:none", onchange: () => input.files[0] && this.upload(input.files[0]) });
    this.attachShadow({ mode: "open" }).append(make("link", { rel: "stylesheet", href: "/stand-in/common/look.css" }), input,
      make("button", { type: "button", class: "plain", onclick: () => input.click() }, t("Choose a file", "Escolher arquivo")), make("span", {}, t(" or drop it here", " ou solte aqui")), this.list);
    this.value = "";
  }
  check() {
    this.style.outline = this.value ? "" : "1px solid #c81e1e";
    return Boolean(this.value);
  }
});
// Light buttons around a real one in the shadow.
customElements.define("oc-button", class extends HTMLElement {
  connectedCallback() {
    if (!this.shadowRoot) this.attachShadow({ mode: "open" }).append(make("link", { rel: "stylesheet", href: "/stand-in/common/look.css" }), make("button", { type: "button" }, this.textContent));
  }
});
