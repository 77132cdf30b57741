// The application tab. The page asks for the questions, then draws them; there is no form element. Each answer is saved as
// it is set, and the application that is sent carries none. Class names that begin with "_" change with every release on the
// real site.
//
// Guessed: what the calls hold and answer; when a text is saved; what radios look like; that further files are those of a
// question that takes several; how the captcha is asked.
(async () => {
  if (!location.pathname.endsWith("/application")) return;
  const { make } = standIn;
  const draft = crypto.randomUUID();
  const ask = (operation, variables) =>
    standIn.send(`/api/non-user-graphql?op=${operation}`, { operationName: operation, variables: { formRenderIdentifier: draft, ...variables },
      query: `mutation ${operation}($formRenderIdentifier: String!, $path: String!, $value: JSON) { result { __typename } }` });
  const { questions, survey } = await ask("ApiJobPosting", { address: location.pathname });

  // ---- answers ----

  // Saves an answer. What becomes of one that the site didn't take is the page's business: most go on, some take it back.
  const takesBack = standIn.obstacles.has("takes-back");
  async function save(path, value, takeBack, operation = "ApiSetFormValue") {
    const answer = await ask(operation, { path, value }).catch(() => ({ errors: ["Network error"] }));
    if (answer.errors && takesBack) takeBack?.();
    return !answer.errors;
  }
  // A text is saved when nothing more was typed for a moment, and when the field is left.
  function saving(input, path) {
    let saved = "", timer;
    const now = () => {
      clearTimeout(timer);
      if (input.value === saved) return;
      const before = saved;
      saved = input.value;
      save(path, saved, () => (input.value = saved = before));
    };
    input.addEventListener("input", () => (clearTimeout(timer), (timer = setTimeout(now, 300))));
    input.addEventListener("change", now);
    return input;
  }

  async function store(file) {
    const { handle, storage } = await ask("ApiCreateFileUploadHandle", { filename: file.name });
    return standIn.store(storage, file, handle);
  }
  // The input stays. The file's name shows once the site has it.
  function upload({ path, kind, required }, operation, value) {
    const shown = make("div", {});
    const choose = make("button", { class: "plain", onclick: () => input.click() }, "Upload File");
    const input = make("input", { id: path, type: "file", required, multiple: kind === "files", style: "display:none", onchange: async () => {
      const files = [...input.files];
      if (!files.length) return;
      shown.textContent = "Uploading...";
      const taken = await save(path, value(await Promise.all(files.map(store))), undefined, operation);
      shown.replaceChildren(...(taken ? files.flatMap((file) => [make("span", { class: "ashby-application-form-input-file-item-name" }, file.name),
        make("button", { class: "plain", "aria-label": "Delete file", onclick: () => ((input.value = ""), shown.replaceChildren(), save(path, "")) }, "×")]) : []));
      choose.textContent = taken ? "Replace" : "Upload File";
    } });
    return make("div", { class: "ashby-application-form-input-file" }, input, choose, make("span", {}, " or drag and drop here"), shown);
  }

  // ---- lists: at the end of the page, and whatever isn't theirs is hidden from screen readers meanwhile ----

  let lists = 0;
  function openList(input, options, pick) {
    const { left, bottom, width } = input.getBoundingClientRect();
    const id = `:r${lists++}:`;
    const list = make("div", { id, role: "listbox", style:
      `position:absolute;left:${left + scrollX}px;top:${bottom + scrollY}px;width:${width}px;background:#fff;border:1px solid #9aa5b1;z-index:5` },
      ...options.map((option) => make("div", { role: "option", style: "padding:.4rem;cursor:pointer",
        onmousedown: (event) => event.preventDefault(), onclick: () => pick(option) }, option)));
    const portal = make("div", { "data-floating-ui-portal": "" }, list);
    document.body.append(portal);
    const hidden = [];
    const hideOthers = (element) => {
      for (const child of element.children)
        if (child === input || child === portal || /^(script|style|link)$/.test(child.localName)) continue;
        else if (child.contains(input)) hideOthers(child);
        else if (!child.hasAttribute("aria-hidden")) child.setAttribute("aria-hidden", "true"), hidden.push(child);
    };
    hideOthers(document.body);
    input.setAttribute("aria-expanded", "true");
    input.setAttribute("aria-controls", id);
    return () => {
      portal.remove();
      for (const element of hidden) element.removeAttribute("aria-hidden");
      input.setAttribute("aria-expanded", "false");
      input.removeAttribute("aria-controls");
    };
  }
  // A field that keeps only what was picked from its list.
  function combobox({ path }, placeholder, find) {
    const input = make("input", { role: "combobox", "aria-expanded": "false", "aria-haspopup": "listbox", placeholder });
    let chosen = "", close, asked = 0;
    const shut = () => (close?.(), (close = undefined));
    const show = async () => {
      const mine = ++asked, found = await find(input.value === chosen ? "" : input.value);
      if (mine !== asked || document.activeElement !== input) return;
      shut();
      if (found.length)
        close = openList(input, found, (option) => {
          const before = chosen;
          input.value = chosen = option;
          ++asked;
          shut();
          save(path, option, () => (input.value = chosen = before));
        });
    };
    input.oninput = show;
    input.onclick = () => !close && show();
    input.onkeydown = ({ key }) => {
      if (key === "Escape") shut();
      else if (key === "ArrowDown" && !close) show();
    };
    input.onblur = () => (++asked, shut(), (input.value = chosen));
    return make("div", { class: "_container_x6" }, input, make("button", { class: "plain", "aria-label": "Toggle", onclick: () => input.focus() }, "▾"));
  }

  // A day, typed as month/day/year or picked; anything else is dropped when the field is left.
  function date({ path, required }) {
    const input = make("input", { type: "text", class: "ashby-application-form-input-date", required, placeholder: "Pick date..." });
    const box = make("div", { class: "react-datepicker-wrapper" }, input);
    let chosen, month, calendar;
    const written = (day) => (day ? day.toLocaleDateString("en-US", { month: "2-digit", day: "2-digit", year: "numeric" }) : "");
    const shut = () => (calendar?.remove(), (calendar = undefined));
    const set = (day) => {
      const before = chosen;
      chosen = day;
      if (+before !== +day) save(path, `${day.getFullYear()}-${written(day).slice(0, 2)}-${written(day).slice(3, 5)}`, () => (input.value = written((chosen = before))));
    };
    const draw = () => {
      shut();
      const days = new Date(month.getFullYear(), month.getMonth() + 1, 0).getDate();
      const ending = (day) => (day > 10 && day < 14 ? "th" : ["th", "st", "nd", "rd"][day % 10] ?? "th");
      const turn = (by) => (month = new Date(month.getFullYear(), month.getMonth() + by, 1)) && draw();
      calendar = make("div", { class: "react-datepicker", onmousedown: (event) => event.preventDefault() },
        make("button", { class: "plain", "data-direction": "previous", onclick: () => turn(-1) }, "‹"),
        month.toLocaleDateString("en-US", { month: "long", year: "numeric" }),
        make("button", { class: "plain", "data-direction": "next", onclick: () => turn(1) }, "›"),
        make("div", {}, ...Array.from({ length: days }, (_, i) => {
          const day = new Date(month.getFullYear(), month.getMonth(), i + 1);
          const label = `Choose ${day.toLocaleDateString("en-US", { weekday: "long" })}, ${day.toLocaleDateString("en-US", { month: "long" })} ${i + 1}${ending(i + 1)}, ${day.getFullYear()}`;
          return make("div", { role: "option", "aria-label": label, style: "display:inline-block;width:2rem;cursor:pointer",
            onclick: () => (set(day), (input.value = written(day)), shut()) }, `${i + 1}`);
        })));
      box.after(calendar);
    };
    input.onfocus = () => ((month = chosen ?? new Date()), draw());
    input.oninput = () => {
      const parts = /^(\d\d?)\/(\d\d?)\/(\d{4})$/.exec(input.value);
      const day = parts && new Date(+parts[3], parts[1] - 1, +parts[2]);
      if (day && day.getMonth() === parts[1] - 1) set(day);
    };
    input.onkeydown = ({ key }) => /^(Enter|Escape|Tab)$/.test(key) && shut();
    input.onblur = () => (shut(), (input.value = written(chosen)));
    return box;
  }

  const boxes = (kind, { path, options }) => {
    const all = options.map((option, place) => make("input", { type: kind, id: `${draft}_${path}-labeled-${kind}-${place}`, name: kind === "radio" ? `${draft}_${path}` : option }));
    for (const box of all)
      box.onchange = () => {
        const chosen = options.filter((_, place) => all[place].checked);
        save(path, kind === "radio" ? chosen[0] : chosen, () => (box.checked = !box.checked));
      };
    return all.map((box, place) => make("div", { class: "_option_x4" }, box, make("label", { for: box.id, class: "choice", style: "display:inline" }, options[place])));
  };

  // ---- questions ----

  const controls = {
    text: ({ path, type, required }) => saving(make("input", { id: path, name: path, type, required, placeholder: "Type here..." }), path),
    long: ({ path, required }) => saving(make("textarea", { id: path, name: path, required, placeholder: "Type here..." }), path),
    date,
    yesno: ({ path }) => {
      const box = make("input", { type: "checkbox", name: path, tabindex: "-1", style: "display:none" });
      const press = (answer) => buttons.forEach((button) => {
        button.setAttribute("aria-pressed", String(button.dataset.option === answer));
        button.style.outline = button.dataset.option === answer ? "2px solid #2563eb" : "";
      });
      const buttons = ["Yes", "No"].map((answer) =>
        make("button", { class: "_option_x2 plain", "aria-pressed": "false", "data-option": answer.toLowerCase(), onclick: () => {
          box.checked = answer === "Yes";
          press(answer.toLowerCase());
          save(path, box.checked, () => press());
        } }, answer));
      return make("div", { class: "_container_x3 _yesno_x2 ashby-application-form-input-yesno" }, ...buttons, box);
    },
    list: (question) => combobox(question, "Select...", async (text) => question.options.filter((option) => option.toLowerCase().includes(text.toLowerCase()))),
    school: (question) => combobox(question, "Start typing...", async (text) => {
      if (!text) return [];
      await ask("ApiSearchSchoolByCanonicalName", { text });
      return ["Technische Universität Berlin", "Universidade de Lisboa", "Universidade de São Paulo"].filter((school) => school.toLowerCase().includes(text.toLowerCase()));
    }),
    location: (question) => combobox(question, "Start typing...", async (text) => {
      if (!text) return [];
      await ask("ApiAutocompleteGeoLocation", { text });
      return findPlaces(text);
    }),
    file: (question) => upload(question, "ApiSetFormValueToFile", ([file]) => file),
    files: (question) => upload(question, "ApiAddManyFilesToFormValue", (files) => files),
  };
  const draw = (question) => {
    const { path, title, description, required, kind } = question;
    const several = { choice: "radio", many: "checkbox" }[kind];
    const label = make("label", { class: `${several ? "" : "_heading_x1"} ${required ? "_required_x1" : ""}`.trim(), for: path }, title);
    const beside = description ? [make("div", { class: "ashby-application-form-question-description" }, description)] : [];
    return several
      ? make("div", { "data-field-path": path },
          make("fieldset", { class: `_fieldEntry_x1 ashby-application-form-input-${several}-group` }, label, ...beside, ...boxes(several, question)))
      : make("div", { class: "_fieldEntry_x1 ashby-application-form-field-entry", "data-field-path": path }, label, ...beside, controls[kind](question));
  };

  // ---- the tab ----

  // Fills in what it reads in a file, over what stands there.
  const reader = make("input", { type: "file", style: "display:none", onchange: async () => {
    const answer = await ask("ApiAutofillApplicationFormWithUploadedResume", { file: await store(reader.files[0]) }).catch(() => ({ errors: ["Network error"] }));
    const name = document.getElementById("_systemfield_name");
    if (!answer.errors && name) name.value = reader.files[0].name.replace(/\.\w+$/, "");
  } });
  const submit = make("button", { class: "_primary_x1 ashby-application-form-submit-button", "data-sends": true, onclick: () => send() }, "Submit Application");
  const form = document.getElementById("form");
  const section = (list) => make("div", { class: "ashby-application-form-section-container" }, ...list.map(draw));
  const container = (...lists) => make("div", { class: "ashby-application-form-container" }, ...lists.map(section));
  // Employers can do without the box on top, and the survey can be a section of the same form.
  const full = !standIn.portuguese();
  form.replaceChildren(
    ...(full ? [make("div", { class: "ashby-application-form-autofill-input-root", style: "border:1px dashed #9aa5b1;padding:1rem" }, reader,
      make("h3", {}, "Autofill from resume"), make("p", {}, "Upload your resume here to autofill key application fields."),
      make("button", { class: "plain", onclick: () => reader.click() }, "Upload file"))] : []),
    full ? container(questions) : container(questions, survey),
    ...(full ? [make("div", { class: "ashby-survey-form-container" }, make("h2", {}, "U.S. Equal Employment Opportunity Survey"), container(survey))] : []),
    submit);
  // What an obstacle adds is saved like any other answer.
  form.addEventListener("change", ({ target }) => !target.closest("[data-field-path]") && target.name && save(target.name, target.value));

  let problem;
  function object(kind, title, texts) {
    problem = make("div", { ...kind, style: "color:#c81e1e" }, make("h2", {}, title), ...texts.map((text) => make("p", {}, text)));
    submit.before(problem);
  }
  async function send() {
    problem?.remove();
    const others = standIn.answers(form).filter(([name]) => /^(captcha|security_code)$/.test(name));
    const busy = [...form.querySelectorAll("input, textarea, button")].filter((element) => !element.disabled);
    for (const element of busy) element.disabled = true;
    const answer = await ask(full ? "ApiSubmitMultipleFormsAction" : "ApiSubmitSingleApplicationFormAction",
      { jobPostingId: location.pathname.split("/")[2], recaptchaToken: await standIn.token("www.google.com/recaptcha"), ...Object.fromEntries(others) }).catch(() => ({ problem: "Network error" }));
    for (const element of busy) element.disabled = false;
    if (answer.thankYou) return (location.href = answer.thankYou);
    if (answer.needsCode && !document.getElementById("security_code"))
      submit.before(make("label", { for: "security_code" }, "Enter the security code that we sent to your email"), make("input", { id: "security_code", name: "security_code" }));
    if (answer.missing)
      return object({ role: "alert", class: "_errorsContainer_x9" }, "Your form needs corrections", answer.missing.map((title) => `Missing entry for required field: ${title}`));
    if (answer.blocked)
      return object({ class: "_container_x9 ashby-application-form-blocked-application-container" }, "You have reached the limit of applications", [answer.blocked]);
    if (answer.problem) return object({ class: "_container_x9 ashby-application-form-failure-container" }, "We couldn't submit your application", [answer.problem]);
    if (answer.needsCode) return;
    form.replaceChildren(make("div", { class: "_container_x9 ashby-application-form-success-container", role: "status" }, make("h2", {}, "Success"),
      make("p", {}, "Your application was successfully submitted. We'll contact you if there are next steps.")));
  }
})();
