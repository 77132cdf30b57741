// A chosen résumé is read on the server, which then writes over other fields. A place counts only when it was picked.
const form = document.getElementById("application-form");
const show = (state) => {
  for (const name of ["working", "success", "failure"]) document.querySelector(`.resume-upload-${name}`).hidden = name !== state;
};

document.getElementById("resume-upload-input").onchange = async (event) => {
  if (!event.target.files.length) return show();
  show("working");
  const content = new FormData();
  content.append("resume", event.target.files[0]);
  const answer = await fetch("/parseResume", { method: "POST", body: content }).catch(() => null);
  if (!answer?.ok) return show("failure");
  for (const [name, value] of Object.entries(await answer.json())) form.elements[name].value = value;
  show("success");
};

const place = document.getElementById("location-input");
const results = document.querySelector(".dropdown-results");
place.oninput = async () => {
  document.getElementById("selected-location").value = "";
  const found = await findPlaces(place.value.toLowerCase());
  results.hidden = !found.length;
  results.replaceChildren(...found.map((name) => standIn.make("div", { class: "dropdown-location", onclick: () => {
    place.value = name;
    document.getElementById("selected-location").value = JSON.stringify({ name });
    results.hidden = true;
  } }, name)));
};

// The visible button first asks an invisible captcha, then presses the real one.
document.getElementById("btn-submit").onclick = () =>
  setTimeout(() => document.getElementById("hcaptchaSubmitBtn").click(), 200);
