// The form of the newer pages. It is drawn only now, files leave for the storage as soon as they are chosen, and the
// rest is sent as JSON to another host.
(() => {
  const { make } = standIn;
  const app = document.getElementById("app");
  const { board, id, company } = app.dataset;

  const star = () => make("span", { class: "required", "aria-hidden": "true" }, "*");
  const error = (name) => make("p", { id: `${name}-error`, class: "helper-text helper-text--error error", hidden: true });
  const field = (name, label, control, required) =>
    make("div", { class: "field-wrapper" },
      make("label", { id: `${name}-label`, for: name, class: "label" }, label, ...(required ? [star()] : [])), control, error(name));
  const text = (name, label, required = false, attributes = {}) =>
    field(name, label, make(attributes.rows ? "textarea" : "input", { id: name, name, type: attributes.rows ? undefined : "text",
      "aria-required": String(required), maxlength: "255", class: "input input__single-line", ...attributes }), required);
  const select = (name, label, options, required = false) =>
    field(name, label, drawnSelect({ id: name, options, required, describedBy: `${name}-error` }), required);

  // The file's address at the storage goes into the form; the input itself is never sent.
  const file = (name, label, required = false) => {
    const input = make("input", { id: name, type: "file", class: "visually-hidden", accept: ".pdf,.doc,.docx,.txt,.rtf" });
    const buttons = make("div", { class: "button-container" },
      make("button", { type: "button", class: "plain", onclick: () => input.click() }, "Attach"),
      make("label", { for: name, class: "visually-hidden" }, "Attach"), input,
      make("button", { type: "button", class: "plain", onclick: () => write() }, "Enter manually"));
    const group = make("div", { role: "group", "aria-labelledby": `upload-label-${name}`, class: "file-upload", "data-required": required },
      make("div", { id: `upload-label-${name}`, class: "label question" }, label, ...(required ? [star()] : [])), buttons, error(name));
    const write = () => {
      buttons.replaceWith(make("textarea", { id: `${name}_text`, name: `${name}_text`, "aria-label": label }));
    };
    const show = (message) => {
      group.querySelector(".error").textContent = message;
      group.querySelector(".error").hidden = !message;
    };
    input.onchange = async () => {
      const chosen = input.files[0];
      if (!chosen) return;
      const place = await standIn.store("https://grnhse-prod-jben-us-east-1.s3.amazonaws.com/", chosen);
      if (!place) return show(`We were unable to attach your ${name === "resume" ? "resume" : "cover letter"}. Please try again.`);
      show("");
      const address = make("input", { type: "hidden", name, value: place });
      const remove = () => (attached.replaceWith(buttons), (input.value = ""));
      const attached = make("div", { class: "file-upload__filename" }, make("p", {}, chosen.name), address,
        make("button", { type: "button", class: "plain", "aria-label": "Remove file", onclick: remove }, "×"));
      buttons.replaceWith(attached);
    };
    return group;
  };

  const codeBoxes = () => {
    const boxes = Array.from({ length: 8 }, (_, place) =>
      make("input", { id: `security-input-${place}`, maxlength: "1", "aria-label": `Security code, character ${place + 1}`, style: "width:2.5rem;text-align:center",
        oninput: () => boxes[place].value && boxes[place + 1]?.focus() }));
    return make("fieldset", { id: "email-verification" }, make("legend", {}, "Security code"),
      make("p", {}, "Verify your application. We sent a verification code to your email. Enter the 8-character code to confirm you're a human."), ...boxes, error("security-code"));
  };

  const places = drawnSelect({ id: "candidate-location", search: findPlaces, required: true, onChoice: (place) => {
    for (const name of ["latitude", "longitude"]) form.elements[name].value = place.length;  // without them the place is ignored
  } });
  const form = make("form", { id: "application-form", class: "application--form", novalidate: true },
    make("h2", {}, "Apply for this job"), make("p", {}, "* indicates a required field"),
    text("first_name", "First Name", true, { autocomplete: "given-name" }),
    text("last_name", "Last Name", true, { autocomplete: "family-name" }),
    text("email", "Email", true, { autocomplete: "email" }),
    make("fieldset", { class: "phone-input" }, select("country", "Country", ["Brazil +55", "Germany +49", "Portugal +351", "United States +1"]),
      text("phone", "Phone", true, { type: "tel", autocomplete: "tel" })),
    field("candidate-location", "Location (City)", places, true),
    make("input", { type: "hidden", name: "latitude" }), make("input", { type: "hidden", name: "longitude" }),
    file("resume", "Resume/CV", true),
    file("cover_letter", "Cover Letter"),
    make("div", { class: "education--container" }, make("h3", {}, "Education"),
      field("school--0", "School", drawnSelect({ id: "school--0", search: async (words) =>
        ["Universidade de Lisboa", "Universidade de São Paulo", "Technische Universität Berlin", "New York University", "0 - Other"]
          .filter((school) => school.startsWith("0") || school.toLowerCase().includes(words)) })),
      select("degree--0", "Degree", ["High School", "Associate's Degree", "Bachelor's Degree", "Master's Degree", "Doctor of Philosophy (Ph.D.)", "Other"]),
      select("discipline--0", "Discipline", ["Business", "Computer Science", "Design", "Engineering", "Other"])),
    text("question_1001", "LinkedIn Profile"),
    select("question_1002", "Are you legally authorized to work in the country of this job?", ["Yes", "No"], true),
    select("question_1003", "Will you now or in the future require sponsorship for a visa?", ["Yes", "No"], true),
    make("fieldset", { id: "question_1004[]", class: "checkbox" }, make("legend", {}, "Which languages do you speak?"),
      ...["English", "German", "Portuguese"].flatMap((language, place) => {
        const key = `question_1004[]_${place + 7}`;
        return [make("div", { class: "checkbox__wrapper" }, make("input", { type: "checkbox", id: key, name: "question_1004[]", value: language }),
          make("label", { for: key, class: "choice", style: "display:inline" }, language))];
      })),
    text("question_1005", `Why do you want to join ${company}?`, true, { rows: "4", maxlength: "5000" }),
    make("h3", {}, "Voluntary Self-Identification"),
    select("gender", "Gender", ["Male", "Female", "Decline To Self Identify"]),
    select("veteran_status", "Veteran Status", ["I am not a protected veteran", "I identify as one or more of the classifications of a protected veteran", "I don't wish to answer"]),
    select("disability_status", "Disability Status", ["Yes, I have a disability, or have had one in the past", "No, I do not have a disability and have not had one in the past", "I do not want to answer"]),
    make("div", { class: "checkbox__wrapper" }, make("input", { type: "checkbox", id: "gdpr_consent_given", name: "gdpr_consent_given", value: "1", "aria-required": "true" }),
      make("label", { for: "gdpr_consent_given", class: "choice", style: "display:inline" }, `I agree that ${company} keeps my data for this application.`, star())),
    make("div", { class: "application--submit" }, make("button", { type: "submit", class: "btn btn--pill" }, "Submit application")),
    make("div", { class: "grecaptcha-badge", style: "position:fixed;right:0;bottom:14px;width:256px;height:60px" },
      make("iframe", { title: "reCAPTCHA", width: "256", height: "60", style: "border:0", src: "https://www.google.com/recaptcha/api2/anchor?size=invisible" })));

  // Writes what is missing beside each question.
  const complain = () => {
    let wrong = 0;
    const tell = (control, name, message) => {
      control.setAttribute("aria-invalid", String(Boolean(message)));
      const place = document.getElementById(`${name}-error`);
      if (place) Object.assign(place, { textContent: message, hidden: !message });
      if (message) ++wrong;
    };
    for (const control of form.querySelectorAll("[aria-required=true]")) {
      const box = control.closest(".select__container");
      const empty = box ? !box.querySelector("input[type=hidden]") : control.type === "checkbox" ? !control.checked : !control.value.trim();
      const address = control.id === "email" && control.value && !/^\S+@\S+\.\S+$/.test(control.value);
      tell(control, control.id, empty ? "This field is required." : address ? "Enter a valid email address." : "");
    }
    for (const group of form.querySelectorAll(".file-upload[data-required]"))
      tell(group, group.querySelector(".error").id.replace("-error", ""),
        group.querySelector("input[type=hidden], textarea") ? "" : "Resume/CV is required.");
    return wrong > 0;
  };

  form.onsubmit = async (event) => {
    event.preventDefault();
    for (const kind of ["input", "change", "chosen"]) form.addEventListener(kind, complain);  // from now on at once
    if (complain()) return form.querySelector("[aria-invalid=true]").scrollIntoView({ block: "center" });
    const button = form.querySelector("[type=submit]");
    button.disabled = true;
    const code = [...form.querySelectorAll("[id^=security-input-]")].map((box) => box.value).join("");
    const answers = standIn.object(standIn.answers(form));
    if (code) answers.security_code = code;
    const answer = await standIn.send(`https://boards.greenhouse.io/${board}/jobs/${id}`, answers).catch(() => ({ problem: "Network error" }));
    button.disabled = false;
    form.querySelector("#submit-error")?.remove();
    if (answer.needsCode) {
      if (!code) button.before(codeBoxes());
      const wrong = document.getElementById("security-code-error");
      Object.assign(wrong, { textContent: answer.problem ?? "", hidden: !answer.problem });
    } else if (answer.problem) {
      button.before(make("p", { id: "submit-error", class: "helper-text helper-text--error error" }, answer.problem));
    } else {
      location.href = answer.thankYou ?? `${location.pathname.startsWith("/embed") ? "/embed/job_app" : location.pathname}/confirmation${location.search}`;
    }
  };
  setTimeout(() => app.append(form), 250);
})();
