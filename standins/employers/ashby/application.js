// The application tab. The page asks for the questions, then draws them; there is no form element. Class names that begin
// with "_" change with every release on the real site.
(async () => {
  if (!location.pathname.endsWith("/application")) return;
  const { make } = standIn;
  const ask = (operation, variables) => standIn.send(`/api/non-user-graphql?op=${operation}`, { operationName: operation, variables });
  const { questions } = await ask("ApiJobPosting", { address: location.pathname });
  const content = document.getElementById("content");

  // Puts a file into the storage and answers its address.
  const upload = async (file) => {
    const { handle, storage } = await ask("ApiCreateFileUploadHandle", { filename: file.name });
    return standIn.store(storage, file, handle);
  };

  const controls = {
    text: ({ path, type, required }) => make("input", { id: path, name: path, type, required, placeholder: "Type here..." }),
    long: ({ path, required }) => make("textarea", { id: path, name: path, required, placeholder: "Type here..." }),
    date: ({ path, required }) => make("input", { id: path, name: path, type: "text", required, placeholder: "Pick date..." }),
    yesno: ({ path }) => {
      const box = make("input", { type: "checkbox", name: path, tabindex: "-1", style: "display:none" });
      const group = make("div", { class: "_container_x3 _yesno_x2" });
      for (const answer of ["Yes", "No"])
        group.append(make("button", { class: "_option_x2 plain", onclick: (event) => {
          box.checked = true;
          box.value = answer;
          for (const button of group.querySelectorAll("button")) button.classList.toggle("_active_x2", button === event.target);
          for (const button of group.querySelectorAll("button")) button.style.outline = button === event.target ? "2px solid #2563eb" : "";
        } }, answer));
      group.append(box);
      return group;
    },
    choice: ({ path, options }) => make("fieldset", { class: "_container_x4" }, ...options.map((option, place) =>
      make("div", { class: "_option_x4" }, make("input", { type: "radio", id: `${path}-${place}`, name: path, value: option }),
        make("label", { for: `${path}-${place}`, class: "choice", style: "display:inline" }, option)))),
    many: ({ path, options }) => make("fieldset", { class: "_container_x4" }, ...options.map((option, place) =>
      make("div", { class: "_option_x4" }, make("input", { type: "checkbox", id: `${path}-${place}`, name: path, value: option }),
        make("label", { for: `${path}-${place}`, class: "choice", style: "display:inline" }, option)))),
    location: ({ path, required }) => {
      const input = make("input", { id: path, role: "combobox", "aria-expanded": "false", "aria-autocomplete": "list", required, placeholder: "Start typing..." });
      const value = make("input", { type: "hidden", name: path });
      let list;
      const close = () => (list?.remove(), (list = undefined), input.setAttribute("aria-expanded", "false"));
      input.oninput = async () => {
        value.value = "";
        await ask("ApiAutocompleteGeoLocation", { text: input.value });
        const found = await findPlaces(input.value.toLowerCase());
        close();
        if (!found.length) return;
        const { left, bottom, width } = input.getBoundingClientRect();
        list = make("div", { class: "_floatingContainer_x7", role: "listbox", style:
          `position:absolute;left:${left + scrollX}px;top:${bottom + scrollY}px;width:${width}px;background:#fff;border:1px solid #9aa5b1` },
          ...found.map((place) => make("div", { role: "option", style: "padding:.4rem;cursor:pointer", onmousedown: (event) => event.preventDefault(), onclick: () => {
            input.value = value.value = place;
            close();
          } }, place)));
        document.body.append(list);  // outside the form
        input.setAttribute("aria-expanded", "true");
      };
      input.onblur = close;
      return make("div", { class: "_container_x6" }, input, value);
    },
    file: ({ path }) => {
      const value = make("input", { type: "hidden", name: path });
      const shown = make("p", { class: "_fileName_x8" });
      const input = make("input", { id: path, type: "file", style: "display:none", onchange: async () => {
        shown.textContent = "Uploading...";
        value.value = await upload(input.files[0]);
        await ask("ApiSetFormValueToFile", { path, value: value.value });
        shown.textContent = input.files[0].name;
      } });
      return make("div", { class: "_container_x8" }, input, make("button", { class: "plain", onclick: () => input.click() }, "Upload File"), make("span", {}, " or drag and drop here"), shown, value);
    },
  };

  const entries = questions.map((question) =>
    make("div", { class: "_fieldEntry_x1 ashby-application-form-field-entry", "data-field-path": question.path },
      make("label", { class: `_heading_x1 ashby-application-form-question-title${question.required ? " _required_x1" : ""}`, for: question.path }, question.title),
      ...(question.description ? [make("div", { class: "ashby-application-form-question-description" }, question.description)] : []),
      controls[question.kind](question)));

  // Fills the name from the file's, over what stands there.
  const reader = make("input", { type: "file", style: "display:none", onchange: async () => {
    await ask("ApiParseResume", { file: await upload(reader.files[0]) });
    const name = document.getElementById("_systemfield_name");
    if (name) name.value = reader.files[0].name.replace(/\.\w+$/, "");
  } });
  const failure = make("div", { class: "_container_x9 ashby-application-form-failure-container error", hidden: true });
  const submit = make("button", { class: "_primary_x1 ashby-application-form-submit-button", "data-sends": true, onclick: () => send() }, "Submit Application");
  const form = make("div", { class: "ashby-application-form-container", "data-form": true },
    make("div", { class: "ashby-application-form-autofill-input-root", style: "border:1px dashed #9aa5b1;padding:1rem" }, make("h2", {}, "Autofill from resume"),
      make("p", {}, "Upload your resume here to autofill key application fields."), reader, make("button", { class: "plain", onclick: () => reader.click() }, "Upload file")),
    ...entries, failure, submit);

  async function send() {
    const answers = standIn.answers(form);
    const missing = questions.filter(({ path, required }) => required && !answers.some(([name, value]) => name === path && value.trim()));
    let answer = missing.length ? { problem: `Missing entry for required field: ${missing.map(({ title }) => title).join(", ")}` } : undefined;
    if (!answer) {
      submit.disabled = true;
      answer = await ask("ApiSubmitSingleApplicationFormAction", standIn.object(answers)).catch(() => ({ problem: "Network error" }));
      submit.disabled = false;
    }
    if (answer.thankYou) return (location.href = answer.thankYou);
    if (answer.needsCode && !document.getElementById("security_code"))
      submit.before(make("label", { for: "security_code" }, "Enter the security code that we sent to your email"), make("input", { id: "security_code", name: "security_code" }));
    failure.hidden = !answer.problem;
    failure.replaceChildren(make("h2", {}, "Your form needs corrections"), make("p", {}, answer.problem ?? ""));
    if (answer.problem || answer.needsCode) return;
    form.replaceWith(make("div", { class: "_container_x9 ashby-application-form-success-container" }, make("h2", {}, "Success"),
      make("p", {}, "Your application was successfully submitted. We'll contact you if there are next steps.")));
  }

  if (standIn.obstacles.has("saved-steps"))
    form.addEventListener("change", (event) => event.target.name && ask("ApiSetFormValue", { path: event.target.name, value: event.target.value }));
  content.replaceChildren(form);
})();
