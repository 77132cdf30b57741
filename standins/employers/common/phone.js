// A phone field with a country before it, as the widget intl-tel-input draws it: the field holds the number without its
// country code, and a hidden one the whole.
for (const input of document.querySelectorAll("input[type=tel]")) {
  const { make } = standIn;
  const countries = [["us", "United States", "1"], ["br", "Brazil", "55"], ["ca", "Canada", "1"], ["de", "Germany", "49"], ["pt", "Portugal", "351"]];
  let dial = "1";
  const flag = make("div", { class: "iti__flag iti__us" }, "US");
  const list = make("ul", { class: "iti__country-list", role: "listbox", hidden: true, style: "position:absolute;z-index:9;margin:0;padding:.3rem;list-style:none;background:#fff;border:1px solid #9aa5b1" },
    ...countries.map(([code, name, digits]) => make("li", { class: "iti__country iti__standard", role: "option", "data-country-code": code, "data-dial-code": digits, style: "cursor:pointer", onclick: () => {
      dial = digits;
      flag.className = `iti__flag iti__${code}`;
      flag.textContent = code.toUpperCase();
      list.hidden = true;
      update();
    } }, make("span", { class: "iti__country-name" }, name), " ", make("span", { class: "iti__dial-code" }, `+${digits}`))));
  const button = make("button", { type: "button", class: "iti__selected-country plain", "aria-label": "Selected country", "aria-haspopup": "dialog", style: "margin:0", onclick: () => (list.hidden = !list.hidden) }, flag);
  const whole = make("input", { type: "hidden", name: input.name });
  const update = () => {
    const text = input.value.trim();
    whole.value = !text || text.startsWith("+") ? text : `+${dial} ${text}`;
  };
  input.name = `${input.name}_national`;
  input.oninput = input.onchange = update;
  const box = make("div", { class: "iti iti--allow-dropdown", style: "display:flex;position:relative" });
  input.replaceWith(box);
  box.append(make("div", { class: "iti__country-container" }, button, list), input, whole);
}
