// The older pages: a form that the browser sends itself. Only the place's suggestions and the upload need a script. The
// file's input stands in a hidden form of its own. All of this is remembered by people, the last time in 2024; whether such
// boards still exist is unknown.
const named = (name) => document.querySelector(`[name="job_application[${name}]"]`);

const place = document.getElementById("job_application_location");
const list = standIn.make("ul", { class: "ui-autocomplete", style: "position:absolute;margin:0;padding:.5rem;list-style:none;background:#fff;border:1px solid #9aa5b1", hidden: true });
document.body.append(list);
place.addEventListener("input", async () => {
  const found = await findPlaces(place.value);
  const { left, bottom } = place.getBoundingClientRect();
  Object.assign(list.style, { left: `${left + scrollX}px`, top: `${bottom + scrollY}px` });
  list.hidden = !found.length;
  list.replaceChildren(...found.map((name) => standIn.make("li", { class: "ui-menu-item", style: "cursor:pointer", onclick: () => {
    place.value = name;
    for (const part of ["latitude", "longitude"]) named(part).value = name.length;
    list.hidden = true;
  } }, name)));
});

const file = document.getElementById("resume_file");
const name = document.getElementById("resume_filename");
const remove = document.getElementById("resume_remove");
document.querySelector("[data-source=attach]").onclick = () => file.click();
file.onchange = async () => {
  const chosen = file.files[0];
  if (!chosen) return;
  const place = await standIn.store("https://grnhse-prod-jben-us-east-1.s3.amazonaws.com/", chosen);
  name.textContent = place ? chosen.name : "We were unable to attach your resume. Please try again.";
  named("resume_url").value = place;
  named("resume_url_filename").value = place && chosen.name;
  remove.hidden = !place;
};
remove.onclick = () => {
  name.textContent = file.value = named("resume_url").value = named("resume_url_filename").value = "";
  remove.hidden = true;
};
document.getElementById("application_form").addEventListener("submit", (event) => {
  if (named("resume_url").value) return;
  event.preventDefault();
  name.replaceChildren(standIn.make("span", { class: "field-error-msg error" }, "Resume/CV is required"));
});
