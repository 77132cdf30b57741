// Shows one section of the form at a time. A step is left only when all that it needs is there.
const form = document.querySelector("form");
const sections = [...form.querySelectorAll("section")];
const [back, next, send] = ["back", "next", "send"].map((id) => document.getElementById(id));
let step = 0;

const show = () => {
  sections.forEach((section, index) => (section.hidden = index !== step));
  back.hidden = step === 0;
  next.hidden = step === sections.length - 1;
  send.hidden = !next.hidden;
  scrollTo(0, 0);
};

// Writes what is wrong behind each control, and answers whether nothing is.
const check = (section) => {
  section.querySelectorAll(".field-error").forEach((message) => message.remove());
  const wrong = [...section.querySelectorAll("input, select, textarea")].filter((control) => {
    control.setAttribute("aria-invalid", String(!control.validity.valid));
    return !control.validity.valid;
  });
  for (const control of wrong) {
    const place = control.closest("fieldset") ?? control;
    const text = standIn.t("This field is required.", "Este campo é obrigatório.");
    place.after(standIn.make("div", { class: "field-error error" }, text));
  }
  return wrong.length === 0;
};

next.onclick = async () => {
  if (!check(sections[step])) return;
  if (standIn.obstacles.has("saved-steps"))
    await standIn.send(`${form.getAttribute("action")}/steps/${step + 1}`, standIn.object(standIn.answers(sections[step])));
  ++step;
  show();
};
back.onclick = () => (--step, show());
form.onsubmit = () => check(form);
