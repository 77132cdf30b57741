// The employer's questions. They come as JSON in the element's own attribute, and it draws them. That its script is only
// asked for when the page is opened is a guess, and so are the insides of `-checkbox` and `-eeo`.
customElements.define("sr-screening-questions-form", class extends HTMLElement {
  connectedCallback() {
    if (this.shadowRoot) return;
    this.attachShadow({ mode: "open" }).append(...JSON.parse(this.getAttribute("definition")).questions.map((question) => this.draw(question)));
  }
  draw({ id, kind, label, options, required }) {
    const control = options ? make("spl-radio-group", { required }, make("span", { slot: "label-content" }, label), ...options.map((text) => make("spl-radio", { label: text })))
      : kind === "files" ? make("spl-dropzone", { "data-test": "question-files" })
        : make(kind === "checkbox" ? "spl-checkbox" : "spl-input", { label, required });
    const field = make(`sr-question-field-${kind}`, {}, ...(kind === "files" ? [make("h3", {}, label)] : []), Object.assign(control, { key: kind === "files" ? "" : id }));
    return make("div", { "data-test": "question-container" }, field);
  }
  // One answer can open a further question.
  ask(question) {
    this.shadowRoot.firstChild.after(this.draw(question));
  }
});
