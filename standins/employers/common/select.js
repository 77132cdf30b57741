// A drawn select as many employers' forms have it (react-select 5). It opens on mouse down or with the arrow key; a
// script's click() opens nothing. The list exists only while it is open, and the input's text is only the search.
//
//   drawnSelect({ id: "country", options: ["Brazil", "Portugal"], required: true })
//
// `search(text)` in place of `options` answers them later. Only the box's `chosen` knows the choice: no field holds it.
function drawnSelect({ id, options = [], search, required = false, multiple = false, describedBy, onChoice }) {
  const { make, t } = standIn;
  const chosen = [];
  let shown = [];
  let focused = 0;
  let menu;
  let turn = 0;

  const input = make("input", {
    id, class: "select__input", role: "combobox", type: "text", autocomplete: "off", autocorrect: "off", spellcheck: "false",
    "aria-autocomplete": "list", "aria-haspopup": "true", "aria-expanded": "false", "aria-required": required && "true",
    "aria-labelledby": `${id}-label`, "aria-describedby": describedBy, style: "border:0;outline:0;padding:0;width:100%;background:none",
  });
  const value = make("div", { class: `select__value-container${multiple ? " select__value-container--is-multi" : ""}`, style: `flex:1;display:${multiple ? "flex;gap:.3rem" : "grid"}` });
  const control = make("div", {
    class: "select__control",
    style: "display:flex;border:1px solid #9aa5b1;border-radius:4px;padding:.4rem .5rem;background:#fff;cursor:pointer",
  }, value, make("div", { class: "select__indicators" }, make("button", { type: "button", tabindex: "-1", "aria-label": "Toggle flyout",
    style: "all:unset" }, "▾")));
  const clear = make("button", { type: "button", tabindex: "-1", "aria-label": "Clear selections", style: "all:unset;margin-right:.5rem", onclick: () => {
    chosen.length = 0;
    draw();
  } }, "×");
  const box = make("div", { class: "select-shell", style: "position:relative" }, control);
  box.chosen = chosen;

  const draw = () => {
    const texts = multiple
      ? chosen.map((label) => make("div", { class: "select__multi-value" }, make("div", { class: "select__multi-value__label" }, label)))
      : chosen.map((label) => make("div", { class: "select__single-value" }, label));
    const placeholder = make("div", { class: "select__placeholder", id: `react-select-${id}-placeholder`, style: "color:#7b8794" }, t("Select...", "Selecione..."));
    value.replaceChildren(...(input.value && !multiple ? [] : chosen.length ? texts : [placeholder]), input);
    if (!multiple) for (const part of value.children) part.style.gridArea = "1/1";  // the input lies over the text
    box.querySelectorAll(":scope > input").forEach((old) => old.remove());
    if (chosen.length) control.lastChild.prepend(clear);
    else clear.remove();
    if (required && !chosen.length)
      box.append(make("input", { class: "remix-css-requiredInput", required: true, tabindex: "-1", "aria-hidden": "true",
        style: "position:absolute;bottom:0;width:100%;opacity:0;pointer-events:none;border:0;padding:0" }));
  };
  const close = () => {
    menu?.remove();
    menu = undefined;
    control.classList.remove("select__control--menu-is-open");
    input.setAttribute("aria-expanded", "false");
    input.removeAttribute("aria-controls");
  };
  const choose = (label) => {
    const place = chosen.indexOf(label);
    if (!multiple) chosen.splice(0, 1, label);
    else if (place < 0) chosen.push(label);
    input.value = "";
    close();
    draw();
    input.focus();
    onChoice?.(label);
    box.dispatchEvent(new CustomEvent("chosen", { bubbles: true }));
  };
  const list = (labels, notice = t("No options", "Sem opções")) => {
    shown = labels;
    focused = Math.min(focused, Math.max(0, labels.length - 1));
    if (!menu) return;
    const items = labels.map((label, index) =>
      make("div", { class: `select__option${index === focused ? " select__option--is-focused" : ""}`, role: "option", tabindex: "-1",
        id: `react-select-${id}-option-${index}`, "aria-selected": String(chosen.includes(label)),
        style: "padding:.4rem .6rem;cursor:pointer", onclick: () => choose(label) }, label));
    menu.firstChild.replaceChildren(...(items.length ? items : [make("div", { class: "select__menu-notice" }, notice)]));
  };
  const open = async () => {
    if (!menu) {
      const inside = make("div", { class: "select__menu-list", role: "listbox", id: `react-select-${id}-listbox`, "aria-multiselectable": String(multiple),
        style: "max-height:14rem;overflow:auto" });
      menu = make("div", { class: "select__menu", style:
        "position:absolute;z-index:10;left:0;right:0;top:100%;background:#fff;border:1px solid #9aa5b1;box-shadow:0 4px 12px #0003",
        onmousedown: (event) => event.preventDefault() }, inside);
      box.append(menu);
      control.classList.add("select__control--menu-is-open");
      input.setAttribute("aria-expanded", "true");
      input.setAttribute("aria-controls", inside.id);
    }
    const text = input.value.trim().toLowerCase();
    if (!search) return list(options.filter((label) => label.toLowerCase().includes(text)));
    const mine = ++turn;
    list([], text ? t("Loading...", "Carregando...") : undefined);
    const found = await search(text);
    if (mine === turn) list(found);
  };

  control.onmousedown = (event) => {
    if (event.button !== 0 || event.target === clear) return;
    if (event.target !== input) event.preventDefault();
    const wasOpen = Boolean(menu);
    input.focus();
    if (!wasOpen) open();
    else if (event.target !== input) close();
  };
  input.oninput = () => {
    focused = 0;
    draw();
    input.focus();
    open();
  };
  input.onkeydown = (event) => {
    if (event.key === "ArrowDown" || event.key === "ArrowUp") {
      event.preventDefault();
      if (!menu) return open();
      focused = (focused + (event.key === "ArrowDown" ? 1 : -1) + shown.length) % Math.max(1, shown.length);
      list(shown);
    } else if (event.key === "Enter" && menu) {
      event.preventDefault();
      if (shown[focused]) choose(shown[focused]);
    } else if (event.key === "Escape") {
      close();
    } else if (event.key === "Backspace" && !input.value && multiple && chosen.length) {
      chosen.pop();
      draw();
      input.focus();
    }
  };
  input.onblur = () => {
    // Drawing moves the input, which takes the focus from it for a moment.
    setTimeout(() => {
      if (document.activeElement === input) return;
      input.value = "";
      close();
      draw();
    });
  };
  draw();
  return box;
}
