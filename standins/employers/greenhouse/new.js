// The form of the newer pages. The server sends it whole, and only some time later a script brings it to life: until then
// it hears nothing. Its fields have no names. Files leave for the storage as soon as they are chosen, the rest is sent as
// JSON to another host.
//
// Guessed: how long the page takes to come to life; that typed text survives it; who picks a country in the phone field's
// own list; what the submit is made of, and how the captcha is asked; jobs, and how they are asked for.
(() => {
  const { make, obstacles } = standIn;
  const app = document.getElementById("app");
  const { board, id, company } = app.dataset;
  const late = obstacles.has("slow-parts") ? 4000 : 600;

  const star = (attributes = {}) => make("span", { ...attributes, "aria-hidden": "true" }, "*");
  const error = (name) => make("p", { id: `${name}-error`, class: "helper-text helper-text--error", hidden: true });
  const field = (name, label, control, required) =>
    make("div", { class: "field-wrapper" },
      make("label", { id: `${name}-label`, for: name, class: "label" }, label, ...(required ? [star()] : [])), control, error(name));
  const text = (name, label, required = false, attributes = {}) =>
    field(name, label, make(attributes.rows ? "textarea" : "input", { id: name, type: attributes.rows ? undefined : "text",
      "aria-required": String(required), "aria-label": label, maxlength: "255", class: "input input__single-line", ...attributes }), required);
  const select = (name, label, options, required = false, multiple = false) =>
    field(name, label, drawnSelect({ id: name, options, required, multiple, describedBy: `${name}-error` }), required);

  // The file's input is gone once the storage has it; the employers add other places to take it from.
  const files = {};
  const file = (name, label, required = false) => {
    const input = make("input", { id: name, type: "file", class: "visually-hidden", accept: ".pdf,.doc,.docx,.txt,.rtf" });
    const buttons = make("div", { class: "button-container" },
      make("button", { type: "button", class: "plain", onclick: () => input.click() }, "Attach"),
      make("label", { for: name, class: "visually-hidden" }, "Attach"), input,
      make("button", { type: "button", class: "plain" }, "Dropbox"), make("button", { type: "button", class: "plain" }, "Google Drive"),
      make("button", { type: "button", class: "plain", onclick: () => write() }, "Enter manually"));
    const group = make("div", { role: "group", "aria-labelledby": `upload-label-${name}`, "aria-required": String(required), class: "file-upload" },
      make("div", { id: `upload-label-${name}`, class: "label upload-label" }, label, ...(required ? [star({ class: "required" })] : [])), buttons, error(name));
    const write = () => buttons.replaceWith(make("textarea", { id: `${name}_text`, "aria-label": label }));
    const show = (message) => Object.assign(group.querySelector(`#${name}-error`), { textContent: message, hidden: !message });
    input.onchange = async () => {
      const chosen = input.files[0];
      if (!chosen) return;
      const place = await standIn.store("https://grnhse-prod-jben-us-east-1.s3.amazonaws.com/", chosen);
      if (!place) return show(`We were unable to attach your ${name === "resume" ? "resume" : "cover letter"}. Please try again.`);
      show("");
      files[name] = place;
      const remove = () => {
        attached.replaceWith(buttons);
        input.value = "";
        delete files[name];
      };
      const attached = make("div", { class: "file-upload__filename" }, make("p", {}, chosen.name),
        make("button", { type: "button", class: "plain", "aria-label": "Remove file", onclick: remove }, "×"));
      buttons.replaceWith(attached);
    };
    return group;
  };

  // All countries lie in the page from the beginning, in a list of which nothing shows.
  const names = new Intl.DisplayNames("en", { type: "region", fallback: "none" });
  const letters = [..."ABCDEFGHIJKLMNOPQRSTUVWXYZ"];
  const groups = ["EU", "EZ", "UN", "QO", "XA", "XB", "ZZ", "AN", "BU", "CS", "DD", "DY", "FX", "HV", "NH", "NT", "RH", "SU", "TP", "UK", "VD", "YD", "YU", "ZR"];
  const countries = letters.flatMap((one) => letters.map((two) => one + two)).filter((code) => names.of(code) && !groups.includes(code)).slice(0, 244);
  const dialing = { BR: "55", DE: "49", PT: "351", US: "1", CA: "1", GB: "44", FR: "33", ES: "34", IN: "91", MX: "52" };
  const country = drawnSelect({ id: "country", options: countries.map((code) => `${names.of(code)} +${dialing[code] ?? "999"}`) });
  const phone = make("input", { id: "phone", type: "tel", class: "input input__single-line iti__tel-input", autocomplete: "tel", "aria-required": "true", maxlength: "255" });
  const phoneQuestion = () =>
    make("fieldset", { class: "phone-input" }, make("legend", {}, "Phone", star()), field("country", "Country", country),
      make("div", { class: "iti" },
        make("div", { class: "iti__dropdown-content iti__hide", role: "dialog", "aria-modal": "true", style: "display:none" },
          make("input", { type: "search", class: "iti__search-input", role: "combobox", "aria-expanded": "true", placeholder: "Search" }),
          make("ul", { class: "iti__country-list", role: "listbox" }, ...countries.map((code) =>
            make("li", { class: "iti__country", role: "option", "data-country-code": code.toLowerCase() }, names.of(code), ` +${dialing[code] ?? "999"}`)))),
        phone), error("phone"));

  const submit = make("button", { type: "submit", class: "btn btn--pill", "aria-disabled": "false" }, "Submit application");
  const codeBoxes = () => {
    const boxes = Array.from({ length: 8 }, (_, place) =>
      make("input", { id: `security-input-${place}`, maxlength: "1", "aria-label": `Security code, character ${place + 1}`, style: "width:2.5rem;text-align:center",
        oninput: () => {
          if (boxes[place].value) boxes[place + 1]?.focus();
          submit.disabled = boxes.some((box) => !box.value);
        } }));
    submit.disabled = true;
    return make("fieldset", { id: "email-verification" }, make("legend", {}, "Security code"),
      make("p", {}, "Verify your application. We sent a verification code to your email. Enter the 8-character code to confirm you're a human."), ...boxes, error("security-code"));
  };

  const place = { latitude: "", longitude: "" };  // without them the place is ignored
  const places = drawnSelect({ id: "candidate-location", required: true, onChoice: (name) => (place.latitude = place.longitude = String(name.length)),
    search: async (words) => {
      const found = await fetch(`https://api-geocode-earth-proxy.greenhouse.io/v1/autocomplete?text=${encodeURIComponent(words)}`).catch(() => null);
      return found?.ok ? findPlaces(words) : [];
    } });
  const email = text("email", "Email", true, { autocomplete: "email" });
  email.querySelector("input").onblur = ({ target }) =>
    target.value && fetch(`https://email-address-validator.us.greenhouse.io/?email=${encodeURIComponent(target.value)}`).catch(() => {});
  const schools = ["Universidade de Lisboa", "Universidade de São Paulo", "Technische Universität Berlin", "New York University", "0 - Other"];
  const months = ["January", "February", "March", "April", "May", "June", "July", "August", "September", "October", "November", "December"];

  // Some employers ask for a survey of their own, whose questions are required and have bare numbers for ids.
  const declines = "I don't wish to answer";
  const survey = () => board.endsWith("survey")
    ? make("div", { id: "demographic-section" }, make("h3", {}, "Voluntary survey"),
      select("4033064002", "Gender", ["Man", "Woman", "I use another term", declines], true),
      select("4033065002", "Race and Ethnicity", ["Asian", "Black", "White", declines], true, true),
      select("4033066002", "Veteran Status", ["Yes", "No", declines], true),
      select("4033067002", "Disability Status", ["Yes", "No", declines], true))
    : make("div", { class: "eeoc__container" }, make("h3", {}, "Voluntary Self-Identification"),
      select("gender", "Gender", ["Male", "Female", "Decline To Self Identify"]),
      select("hispanic_ethnicity", "Are you Hispanic/Latino?", ["Yes", "No", "Decline To Self Identify"]),
      select("veteran_status", "Veteran Status", ["I am not a protected veteran", "I identify as one or more of the classifications of a protected veteran", "I don't wish to answer"]),
      select("disability_status", "Disability Status", ["Yes, I have a disability, or have had one in the past", "No, I do not have a disability and have not had one in the past", "I do not want to answer"]));

  const form = make("form", { id: "application-form", class: "application--form" },
    make("h2", {}, "Apply for this job"), make("a", { href: "https://my.greenhouse.io/users/sign_in" }, "Quick apply"),
    make("p", {}, "* indicates a required field"),
    text("first_name", "First Name", true, { autocomplete: "given-name" }),
    text("last_name", "Last Name", true, { autocomplete: "family-name" }),
    email, phoneQuestion(), field("candidate-location", "Location (City)", places, true),
    file("resume", "Resume/CV", true),
    file("cover_letter", "Cover Letter"),
    make("div", { class: "education--container" }, make("h3", {}, "Education"),
      field("school--0", "School", drawnSelect({ id: "school--0", search: async (words) =>
        schools.filter((school) => school.startsWith("0") || school.toLowerCase().includes(words)) })),
      select("degree--0", "Degree", ["High School", "Associate's Degree", "Bachelor's Degree", "Master's Degree", "Doctor of Philosophy (Ph.D.)", "Other"]),
      select("discipline--0", "Discipline", ["Business", "Computer Science", "Design", "Engineering", "Other"]),
      select("end-month--0", "End date month", months), text("end-year--0", "End date year", false, { type: "number" }),
      make("button", { type: "button", class: "plain" }, "Add another")),
    make("div", { class: "employment--container" }, make("h3", {}, "Employment"), text("company-name-0", "Company name"), text("title-0", "Title")),
    text("question_1001", "LinkedIn Profile"),
    select("question_1002", "Are you legally authorized to work in the country of this job?", ["Yes", "No"], true),
    select("question_1003", "Will you now or in the future require sponsorship for a visa?", ["Yes", "No"], true),
    make("fieldset", { id: "question_1004[]", class: "checkbox" }, make("legend", {}, "Which languages do you speak?"),
      ...["English", "German", "Portuguese"].map((language, number) => {
        const key = `question_1004[]_${number + 7}`;
        return make("div", { class: "checkbox__wrapper" }, make("input", { type: "checkbox", id: key, name: "question_1004[]", value: language }),
          make("label", { for: key, class: "choice", style: "display:inline" }, language));
      })),
    select("question_1006[]", "In which country/region do you have citizenship?", countries.map((code) => names.of(code)), true, true),
    text("question_1005", `Why do you want to join ${company}?`, true, { rows: "4", maxlength: "5000" }),
    survey(),
    make("div", { class: "checkbox__wrapper" }, make("input", { type: "checkbox", id: "gdpr_consent_given", value: "1", "aria-required": "true" }),
      make("label", { for: "gdpr_consent_given", class: "choice", style: "display:inline" }, `I agree that ${company} keeps my data for this application.`, star())),
    make("div", { class: "application--submit" }, submit),
    make("div", { class: "grecaptcha-badge", style: "position:fixed;right:0;bottom:14px;width:256px;height:60px" },
      make("iframe", { title: "reCAPTCHA", width: "256", height: "60", style: "border:0", src: "https://www.google.com/recaptcha/api2/anchor?size=invisible" })));

  // ---- coming to life ----

  let alive = false;
  for (const kind of ["mousedown", "click", "keydown", "input", "change", "focusout", "blur", "submit"])
    form.addEventListener(kind, (event) => alive || event.stopPropagation(), true);
  app.append(form);
  addEventListener("load", () => setTimeout(() => (alive = true), late));

  // ---- sending ----

  const answers = () => {
    const all = { ...place, ...files };
    for (const control of form.querySelectorAll("input:not([type=file], [type=search], [aria-hidden=true]), textarea")) {
      const shell = control.closest(".select-shell");
      const name = control.id.split("[]_")[0] || control.name;
      const value = shell ? shell.chosen.join(", ") : control.type === "checkbox" && !control.checked ? "" : control.value;
      if (name.startsWith("security-input-")) all.security_code = (all.security_code ?? "") + value;
      else if (control.id.includes("[]_")) all[name] = [all[name] ?? [], value || []].flat();
      else all[name] = value;
    }
    return all;
  };
  // Writes what is missing beside each question.
  const complain = () => {
    const all = answers();
    let wrong = 0;
    for (const control of form.querySelectorAll("[aria-required=true]")) {
      const name = control.matches(".file-upload") ? control.querySelector(".helper-text").id.replace("-error", "") : control.id;
      const value = all[name] || all[`${name}_text`];
      const problem = !value?.trim() ? "This field is required." : name === "email" && !/^\S+@\S+\.\S+$/.test(value) ? "Enter a valid email address." : "";
      control.setAttribute("aria-invalid", String(Boolean(problem)));
      const beside = document.getElementById(`${name}-error`);
      if (beside) Object.assign(beside, { textContent: problem, hidden: !problem });
      if (problem) ++wrong;
    }
    return wrong > 0;
  };
  form.onsubmit = async (event) => {
    event.preventDefault();
    for (const kind of ["input", "change", "chosen"]) form.addEventListener(kind, complain);  // from now on at once
    if (complain()) return form.querySelector("[aria-invalid=true]").scrollIntoView({ block: "center" });
    submit.disabled = true;
    const content = { ...answers(), captcha_token: await standIn.token("www.google.com/recaptcha/enterprise") };
    const answer = await standIn.send(`https://boards.greenhouse.io/${board}/jobs/${id}`, content).catch(() => ({ problem: "Network error" }));
    submit.disabled = false;
    form.querySelector("#submit-error")?.remove();
    if (answer.needsCode) {
      if (!content.security_code) submit.before(codeBoxes());
      const wrong = document.getElementById("security-code-error");
      Object.assign(wrong, { textContent: answer.problem ?? "", hidden: !answer.problem });
    } else if (answer.problem) {
      submit.before(make("p", { id: "submit-error", class: "helper-text helper-text--error" }, answer.problem));
    } else {
      location.href = answer.thankYou ?? (location.pathname.startsWith("/embed") ? `/embed/job_app/confirmation${location.search}` : `/${board}/jobs/${id}/confirmation`);
    }
  };
})();
