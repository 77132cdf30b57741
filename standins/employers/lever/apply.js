// A chosen résumé is read on the server, which then writes over other fields. A place counts only when it was picked: the
// search for it begins with a key, and whoever leaves without a pick leaves nothing.
//
// Guessed: that one ticked box of a question sets the others free; how the file's name shows; how the captcha is asked; that
// the survey shows the questions of the country that is chosen; what the name and the date beside a disability are called,
// and that the form isn't sent without them.
const form = document.getElementById("application-form");
const show = (state) => {
  for (const name of ["working", "success", "failure", "oversize"])
    document.querySelector(`.resume-upload-${name}`).style.display = name === state ? "inline" : "none";
  if (state === "failure") setTimeout(() => show(), 4000);
};

document.getElementById("resume-upload-input").onchange = async (event) => {
  const file = event.target.files[0];
  document.querySelector(".filename").textContent = file?.name ?? "";
  if (!file) return show();
  if (file.size > 100e6) return show("oversize");
  show("working");
  const content = new FormData();
  content.append("resume", file);
  const answer = await fetch("/parseResume", { method: "POST", body: content }).catch(() => null);
  if (!answer?.ok) return show("failure");
  for (const [name, value] of Object.entries(await answer.json())) form.elements[name].value = value;
  show("success");
};

const place = document.getElementById("location-input");
const selected = document.getElementById("selected-location");
const container = document.querySelector(".dropdown-container");
const results = document.querySelector(".dropdown-results");
const part = (name) => document.querySelector(`.dropdown-${name}`);
let search;
const shut = () => {
  container.style.display = "none";
  results.replaceChildren();
};
const open = (found = [], state = "") => {
  container.style.display = "flex";
  part("no-results").style.display = state === "none" ? "block" : "none";
  part("loading-results").style.display = state === "loading" ? "block" : "none";
  results.replaceChildren(...found.map(({ name, id }) => standIn.make("div", { class: "dropdown-location", onmousedown: (event) => {
    event.preventDefault();
    place.value = name;
    selected.value = JSON.stringify({ name, id });
    shut();
  } }, name)));
};
place.oninput = () => {
  selected.value = "";
  open();
};
place.onkeydown = () => {
  clearTimeout(search);
  search = setTimeout(async () => {
    open([], "loading");
    // The imitation's server knows no places: they stand in common/places.js.
    const answer = await fetch(`/searchLocations?text=${encodeURIComponent(place.value)}`).catch(() => null);
    const found = answer?.ok ? (await findPlaces(place.value)).map((name, id) => ({ name, id })) : [];
    if (document.activeElement === place) open(found, found.length ? "" : "none");
  }, 500);
};
place.onblur = () => {
  clearTimeout(search);
  shut();
  if (!selected.value) place.value = "";
};

// Every box of a question is marked as required.
form.addEventListener("change", ({ target }) => {
  if (target.type !== "checkbox" || !target.closest("[data-qa=checkboxes]")) return;
  const boxes = [...target.closest("ul").querySelectorAll("input")];
  for (const box of boxes) box.required = !boxes.some((one) => one.checked);
});

// The survey: a list of countries without a name, and for each group of them the same questions, which stay hidden.
const country = document.getElementById("survey-country");
const regions = new Intl.DisplayNames("en", { type: "region", fallback: "none" });
const letters = [..."ABCDEFGHIJKLMNOPQRSTUVWXYZ"];
for (const code of letters.flatMap((one) => letters.map((two) => one + two)))
  if (regions.of(code)) country.append(new Option(regions.of(code), code));
const surveys = ["US", "GB", "CA"].map((code) => {
  const name = (field) => `surveysResponses[7d1c0000-0000-4000-8000-0000000000${code.charCodeAt(0)}][responses][field${field}]`;
  const question = (field, words, options) =>
    standIn.make("li", { class: "application-question custom-question" }, standIn.make("div", { class: "application-label full-width multiple-choice" }, standIn.make("div", { class: "text" }, words)),
      standIn.make("div", { class: "application-field full-width" }, standIn.make("ul", { "data-qa": "multiple-choice" }, ...options.map((option) =>
        standIn.make("li", {}, standIn.make("label", {}, standIn.make("input", { type: "radio", name: name(field), value: option }), standIn.make("span", { class: "application-answer-alternative" }, option)))))));
  const section = standIn.make("div", { id: `countrySurvey_${code}`, class: "hidden" }, standIn.make("ul", {},
    question(0, "What gender do you identify as?", ["Female", "Male", "I prefer not to answer"]), question(1, "What is your age group?", ["Under 30", "30 or older", "I prefer not to answer"])));
  document.getElementById("surveys").append(section, document.createElement("br"), document.createElement("br"));
  return section;
});
country.onchange = () => surveys.forEach((section) => section.classList.toggle("hidden", section.id !== `countrySurvey_${country.value}`));

// The visible button first asks an invisible captcha, then presses the real one.
document.getElementById("btn-submit").onclick = async () => {
  form.elements["h-captcha-response"].value = await standIn.token("newassets.hcaptcha.com/captcha/v1");
  document.getElementById("hcaptchaSubmitBtn").click();
};

form.elements["eeo[disability]"].onchange = (event) => {
  for (const field of form.querySelectorAll("[data-signs]")) {
    field.hidden = !event.target.value;
    field.querySelector("input").required = Boolean(event.target.value);
  }
};
