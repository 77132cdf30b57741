// A chosen résumé is read on the server, which then writes over other fields. A place counts only when it was picked: the
// search for it begins with a key, and whoever leaves without a pick leaves nothing.
//
// Guessed: that one ticked box of a question sets the others free; how the file's name shows; how the captcha is asked.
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

// The visible button first asks an invisible captcha, then presses the real one.
document.getElementById("btn-submit").onclick = async () => {
  form.elements["h-captcha-response"].value = await standIn.token("newassets.hcaptcha.com/captcha/v1");
  document.getElementById("hcaptchaSubmitBtn").click();
};
