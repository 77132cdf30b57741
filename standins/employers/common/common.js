// What the pages of all imitated sites share: how a form is read and sent, and the obstacles that a page puts up itself.
// Their names stand in this script's own tag.
const standIn = {
  obstacles: new Set(document.currentScript.dataset.obstacles.split(" ")),
  portuguese: () => document.documentElement.lang.startsWith("pt"),
  t: (english, portuguese) => (standIn.portuguese() ? portuguese : english),

  // An element: make("button", { type: "button", onclick }, "Next")
  make(tag, attributes = {}, ...content) {
    const element = document.createElement(tag);
    for (const [name, value] of Object.entries(attributes)) {
      if (typeof value === "function") element[name] = value;
      else if (value === true) element.setAttribute(name, "");
      else if (value !== false && value !== undefined) element.setAttribute(name, value);
    }
    element.append(...content);
    return element;
  },

  // The named controls below an element, also in open shadow roots, as pairs of name and value.
  controls(root) {
    const found = [];
    for (const element of root.querySelectorAll("*")) {
      if (element.matches("input, select, textarea")) found.push(element);
      if (element.shadowRoot) found.push(...standIn.controls(element.shadowRoot));
    }
    return found;
  },
  answers(root) {
    const pairs = [];
    for (const control of standIn.controls(root)) {
      if (!control.name || control.type === "file" || control.disabled) continue;
      if ((control.type === "radio" || control.type === "checkbox") && !control.checked) continue;
      if (control.multiple) for (const option of control.selectedOptions) pairs.push([control.name, option.value]);
      else pairs.push([control.name, control.value]);
    }
    return pairs;
  },

  // Sends JSON and answers what came back, with the status in `status`.
  async send(address, content, method = "POST") {
    const answer = await fetch(address, {
      method,
      credentials: "include",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify(content),
    });
    return { status: answer.status, ...(await answer.json().catch(() => ({}))) };
  },
  // Puts a file into a storage and answers its address there; nothing when it wasn't taken.
  async store(storage, file, key = `${crypto.randomUUID()}/${file.name}`) {
    const content = new FormData();
    content.append("key", key);
    content.append("file", file);
    const answer = await fetch(storage, { method: "POST", body: content }).catch(() => null);
    return answer?.ok ? storage + key : "";
  },
  // What an invisible captcha gives a form that is about to be sent. Its frame asks its maker's own server for it.
  token(captcha) {
    const frame = standIn.make("iframe", { title: "Captcha", src: `https://${captcha}/anchor?size=invisible&ask=now`, style: "width:1px;height:1px;border:0" });
    return new Promise((done) => {
      addEventListener("message", (event) => event.source === frame.contentWindow && (frame.remove(), done(event.data.token)));
      document.body.append(frame);
    });
  },
  // Pairs as an object; what stands several times becomes a list.
  object(pairs) {
    const result = {};
    for (const [name, value] of pairs) result[name] = name in result ? [result[name], value].flat() : value;
    return result;
  },
};

addEventListener("DOMContentLoaded", () => {
  const { make, t, obstacles } = standIn;
  const look = make("link", { rel: "stylesheet", href: "/stand-in/common/look.css" });
  if (!document.querySelector("link[rel=stylesheet]")) document.head.append(look);
  // Obstacles stand before the button that sends, as soon as there is one.
  const sender = () =>
    document.querySelector("[data-sends]") ?? [...document.querySelectorAll("form button[type=submit]")].pop();
  const inForm = (place) => {
    const tryIt = () => {
      const button = sender();
      if (!button) return false;
      place(button);
      return true;
    };
    if (tryIt()) return;
    const watch = new MutationObserver(() => tryIt() && watch.disconnect());
    watch.observe(document.body, { childList: true, subtree: true });
  };

  if (obstacles.has("cookies") && !sessionStorage.cookiesChosen) {
    const close = () => {
      sessionStorage.cookiesChosen = "yes";
      banner.remove();
    };
    const banner = make(
      "div",
      {
        id: "onetrust-banner-sdk",
        role: "dialog",
        "aria-label": "Cookies",
        style:
          "position:fixed;inset:auto 0 0 0;height:55vh;z-index:1000;padding:2rem;box-sizing:border-box;background:#fffbe6;border-top:3px solid #f0b429",
      },
      make("p", {}, t("We use cookies to make this site better.", "Usamos cookies para melhorar este site.")),
      make("button", { id: "onetrust-accept-btn-handler", type: "button", onclick: close }, t("Accept all", "Aceitar todos")),
      make("button", { id: "onetrust-reject-all-handler", type: "button", class: "plain", onclick: close },
        t("Only necessary", "Somente necessários")),
    );
    document.body.append(banner);
  }

  if (obstacles.has("captcha"))
    inForm((button) => {
      const token = make("input", { type: "hidden", name: "captcha" });
      const frame = make("iframe", {
        title: "reCAPTCHA",
        src: "https://www.google.com/recaptcha/api2/anchor?size=normal",
        style: "display:block;width:304px;height:78px;margin-top:1rem;border:0",
      });
      addEventListener("message", (event) => {
        if (event.source === frame.contentWindow) token.value = event.data.token;
      });
      button.before(frame, token);
    });

  if (obstacles.has("late-question"))
    inForm((button) => {
      const ask = (event) => {
        if (!event.target.closest("form, [data-form]")?.contains(button)) return;
        removeEventListener("change", ask, true);
        const input = make("input", { id: "late_question", name: "late_question", required: true });
        const label = make("label", { for: "late_question" }, t("What is your notice period?", "Qual é o seu aviso prévio?"));
        label.append(make("span", { class: "required", "aria-hidden": "true" }, " *"));
        setTimeout(() => button.before(make("div", {}, label, input)), 300);
      };
      addEventListener("change", ask, true);
    });

  if (obstacles.has("chatter")) {
    const home = "https://metrics.chatter.example";
    const tell = (text) => {
      navigator.sendBeacon(`${home}/beacon`, text);
      fetch(`${home}/fetch`, { method: "POST", mode: "no-cors", body: text }).catch(() => {});
      const request = new XMLHttpRequest();
      request.open("POST", `${home}/xhr`);
      request.send(text);
      const form = make("form", { method: "POST", action: `${home}/form`, target: "chatter" },
        make("input", { type: "hidden", name: "text", value: text }));
      const frame = make("iframe", { name: "chatter", style: "display:none" });
      document.body.append(frame, form);
      form.submit();
      setTimeout(() => (form.remove(), frame.remove()), 2000);
    };
    addEventListener("change", (event) => event.target.value && tell(`${event.target.name}=${event.target.value}`), true);
  }
});
