// The imitated pages, drawn in the browser as the real ones are. forms.js has the dialogs.
const state = JSON.parse(document.getElementById("state").textContent);
const world = JSON.parse(document.getElementById("world").textContent);
const portuguese = document.documentElement.lang === "pt-BR";
const renewed = state.layout !== "usual"; // the newer of the two builds that live side by side
const foreign = state.layout === "foreign";

// A text in the page's language. The foreign layout has other words for what the program looks for.
const strange = {
  Connect: "Link up",
  Message: "Chat",
  Save: "Keep",
  Headline: "Tagline",
  "Edit intro": "Your card",
  Skill: "Talent",
  "Edit about": "Your story",
  Description: "Story",
  "Profile viewers": "Visitors",
  "About the job": "The role",
};
const t = (english, other) => (foreign ? strange[english] || english : portuguese ? other : english);
const number = value => value.toLocaleString(portuguese ? "pt-BR" : "en-US");

// An element: h("button", {class: "…", onclick}, "Next"). The newer build has no h1, no lists, and classes that say nothing.
let keys = 0;
function h(tag, attributes = {}, ...content) {
  const other = { h1: "h2", ul: "div", li: "div", section: "div" }[tag];
  const element = document.createElement(renewed && other ? other : tag);
  if (renewed && tag === "ul") element.setAttribute("role", "list");
  if (renewed && tag === "li") element.setAttribute("role", "listitem");
  for (const [name, value] of Object.entries(attributes)) {
    if (typeof value === "function") element[name] = value;
    else if (value === true) element.setAttribute(name, "");
    else if (name === "class" && renewed)
      element.className = "_" + [...value].reduce((sum, c) => (sum * 31 + c.charCodeAt(0)) % 99991, 7).toString(36);
    else if (value !== false && value !== undefined) element.setAttribute(name, value);
  }
  if (renewed && tag === "section") element.setAttribute("componentkey", `ref-${++keys}`);
  element.append(...content.flat().filter(piece => piece !== null && piece !== undefined && piece !== false));
  return element;
}
// Most texts stand twice: for the eyes, and for screen readers.
const twice = text => (renewed ? text : [h("span", { "aria-hidden": "true" }, text), h("span", { class: "visually-hidden" }, text)]);
const button = (text, onclick, attributes = {}) =>
  h("button", { type: "button", class: "artdeco-button", onclick, ...attributes }, h("span", { class: "artdeco-button__text" }, text));

async function deed(what, text, to = "") {
  const answer = await fetch("/voyager/api/deeds", {
    method: "POST",
    headers: { "Content-Type": "application/json" },
    body: JSON.stringify({ what, to, text }),
  });
  const result = await answer.json();
  if (!result.notice) state.deeds.push({ what, to, text });
  return result;
}
// What was saved last, or what the world says.
const kept = (what, otherwise, to = "") => state.deeds.filter(d => d.what === what && d.to === to).at(-1)?.text ?? otherwise;

function toast(text) {
  const note = h("div", { role: "alert", class: "artdeco-toast-item" }, h("p", {}, text));
  document.body.append(note);
  setTimeout(() => note.remove(), 4000);
}

// ---- people ------------------------------------------------------------------------------------------------------

const degreeOf = person => (state.connected.includes(person.slug) ? 1 : person.degree);
const degree = n => [t("1st", "1º"), t("2nd", "2º"), t("3rd+", "3º+")][n - 1];
const degreeText = n =>
  [
    t("1st degree connection", "Conexão de 1º grau"),
    t("2nd degree connection", "Conexão de 2º grau"),
    t("3rd+ degree connection", "Conexão de 3º grau ou superior"),
  ][n - 1];
const badge = n =>
  n
    ? h(
        "span",
        { class: "dist-value" },
        renewed
          ? ` · ${degree(n)}`
          : [h("span", { class: "visually-hidden" }, degreeText(n)), h("span", { "aria-hidden": "true" }, `· ${degree(n)}`)],
      )
    : null;
const personLink = (person, ...content) =>
  h("a", { href: `${foreign ? "/people" : "/in"}/${encodeURIComponent(person.slug)}?miniProfileUrn=urn%3Ali%3Afs_miniProfile%3AACo1` }, ...content);

function inviteButton(person, attributes = {}) {
  const label = t(`Invite ${person.name} to connect`, `Convidar ${person.name} para se conectar`);
  const open = event => {
    event?.preventDefault();
    openInvitation(person);
  };
  if (renewed)
    return h(
      "a",
      { href: `/preload/custom-invite/?vanityName=${person.slug}`, "aria-label": foreign ? t("Connect") : label, onclick: open },
      t("Connect", "Conectar"),
    );
  return button(t("Connect", "Conectar"), open, { "aria-label": label, ...attributes });
}

function actions(person) {
  if (degreeOf(person) === 1)
    return [
      button(t("Message", "Enviar mensagem"), () => openConversation(person), {
        "aria-label": t(`Message ${person.name.split(" ")[0]}`, `Enviar mensagem para ${person.name.split(" ")[0]}`),
      }),
    ];
  if (person.invites)
    return [
      button(t("Accept", "Aceitar"), () => acceptInvitation(person)),
      button(t("More", "Mais"), () => {}, { "aria-label": t("More actions", "Mais ações") }),
    ];
  const pending = state.invited.includes(person.slug);
  const connect = pending
    ? button(t("Pending", "Pendente"), () => {}, {
        "aria-label": t(
          `Pending, click to withdraw invitation sent to ${person.name}`,
          `Pendente, clique para retirar o convite enviado para ${person.name}`,
        ),
      })
    : inviteButton(person);
  const menu = h(
    "div",
    { class: "artdeco-dropdown__content", hidden: true },
    h(
      "ul",
      {},
      person.more && !pending
        ? h(
            "li",
            {},
            renewed ? inviteButton(person) : h(
              "div",
              {
                role: "button",
                tabindex: "0",
                "aria-label": t(`Invite ${person.name} to connect`, `Convidar ${person.name} para se conectar`),
                onclick: () => {
                  menu.hidden = true;
                  openInvitation(person);
                },
              },
              t("Connect", "Conectar"),
            ),
          )
        : null,
      h("li", {}, h("div", { role: "button", tabindex: "0" }, t("Report / Block", "Denunciar ou bloquear"))),
    ),
  );
  return [
    person.more && !pending ? button(t("Follow", "Seguir"), () => {}) : connect,
    button(
      t("More", "Mais"),
      () => {
        menu.hidden = !menu.hidden;
      },
      { "aria-label": t("More actions", "Mais ações") },
    ),
    menu,
  ];
}

function profile(person) {
  const mine = person === world.me;
  const heading = text => h("h2", {}, twice(text));
  const pencil = (form, label) => (mine ? h("a", { class: "pencil", href: `/in/${person.slug}/${form}`, "aria-label": label }) : null);
  const section = (title, form, ...content) =>
    h("section", { class: "artdeco-card" }, heading(title), pencil(form, `${t("Edit", "Editar")} ${title}`), ...content);
  const more = (title, place) => h("a", { href: `/in/${person.slug}/details/${place}/` }, t(`Show all ${title}`, `Exibir todas as ${title}`));
  if (renewed) document.title = `${person.name} | LinkedIn`; // a guess
  // Other people stand in the same part of the page in the newer build; one of them may have the same name.
  const others = (title, people) =>
    renewed
      ? h(
          "section",
          {},
          h("h2", {}, title),
          people.filter(other => other !== person).map(other => [personLink(other, h("p", {}, other.name)), h("p", {}, other.headline), inviteButton(other)]),
        )
      : null;
  return [
    foreign ? h("h2", {}, "Try Premium for free") : null,
    h(
      "section",
      { class: "artdeco-card pv-top-card" },
      h("h1", {}, mine ? kept("name", person.name) : person.name),
      mine ? null : badge(degreeOf(person)),
      h("div", { class: "text-body-medium" }, mine ? kept("headline", person.headline) : person.headline),
      h("span", { class: "text-body-small" }, mine ? kept("location", person.place) : person.place),
      mine
        ? [pencil(renewed ? "edit/intro/" : "edit/forms/intro/new/", t("Edit intro", "Editar apresentação")), button(t("Open to", "Tenho interesse em…"), () => {})]
        : actions(person),
    ),
    mine
      ? section(
          t("About", "Sobre"),
          "edit/forms/summary/new/",
          h(
            "div",
            { class: "inline-show-more-text", style: "white-space: pre-wrap" },
            twice(kept("about", person.about)),
            button(t("…see more", "…ver mais"), event => event.target.closest("button").remove()),
          ),
        )
      : null,
    mine
      ? section(
          t("Experience", "Experiência"),
          "details/experience/",
          positions(person).slice(0, 1),
          more(t("experiences", "experiências"), "experience"),
        )
      : null,
    mine
      ? section(
          t("Skills", "Competências"),
          "details/skills/",
          h("ul", {}, h("li", {}, twice(person.skills[0]))),
          more(t("skills", "competências"), "skills"),
        )
      : null,
    others(t("Explore Premium profiles", "Explore perfis Premium"), [world.people[2]]),
    others(t("More profiles for you", "Mais perfis para você"), [world.people[7]]),
    others(t("People you might be interested in", "Pessoas que podem ser do seu interesse"), [world.people[1]]),
  ];
}

function positions(person) {
  return person.experience.map(role =>
    h(
      "li",
      { class: "pvs-list__item" },
      h("div", { class: "t-bold" }, twice(role.title)),
      h("span", { class: "t-14" }, twice(`${role.company} · Full-time`)),
      h("span", { class: "t-black--light" }, twice(role.dates)),
      h("span", { class: "t-black--light" }, twice(role.place)),
      h("div", { style: "white-space: pre-wrap" }, twice(kept("experience", role.text, role.id))),
      h("a", {
        class: "pencil",
        href: renewed
          ? `/in/${person.slug}/edit/forms/position/${role.id}/`
          : `/in/${person.slug}/details/experience/edit/forms/${role.id}/`,
        "aria-label": t(`Edit ${role.title} at ${role.company}`, `Editar ${role.title} em ${role.company}`),
      }),
    ),
  );
}

function details(person, place) {
  const list = {
    experience: [t("Experience", "Experiência"), () => positions(person)],
    education: [
      t("Education", "Formação acadêmica"),
      () => person.education.map(e => h("li", {}, h("div", {}, twice(e.school)), h("span", {}, twice(e.degree)), h("span", {}, twice(e.dates)))),
    ],
    skills: [
      t("Skills", "Competências"),
      () => [...person.skills, ...state.deeds.filter(d => d.what === "skill").map(d => d.text)].map(s => h("li", {}, twice(s))),
    ],
    languages: [t("Languages", "Idiomas"), () => person.languages.map(l => h("li", {}, h("div", {}, twice(l.name)), h("span", {}, twice(l.level))))],
    projects: [t("Projects", "Projetos"), () => person.projects.map(p => h("li", {}, h("div", {}, twice(p.name)), h("span", {}, twice(p.text))))],
  }[place];
  return list ? [h("section", {}, h("h2", {}, list[0]), h("ul", {}, list[1]()))] : missing();
}

// In the older build the picture has hidden words: the name where there is no picture, otherwise whether he is online.
function picture(person) {
  const hidden = text => h("span", { class: "visually-hidden" }, text);
  if (renewed) return h("img", { alt: person.name });
  if (person.faceless) return h("div", { class: "ghost-person" }, hidden(person.name));
  return [
    h("img", { alt: person.name }),
    degreeOf(person) === 1
      ? h("div", { class: "presence" }, hidden(t("Status is reachable", "O status é disponível")))
      : h("div", { class: "presence hidden" }, hidden(t("Status is offline", "O status é offline"))),
  ];
}

function peopleResults(query) {
  if (state["search-limit"])
    return [
      h("h2", {}, t("You’ve reached the commercial use limit", "Você atingiu o limite de uso comercial")),
      h("p", {}, t("Searches are back on the 1st of next month.", "As pesquisas voltam no dia 1º do mês que vem.")),
    ];
  const company = (query.get("currentCompany") || "").replace(/\D/g, "");
  const words = (query.get("keywords") || "")
    .toLowerCase()
    .split(/\s+/)
    .filter(word => word !== "or" && word);
  const found = world.people.filter(p => (!company || p.company === company) && words.some(word => p.headline.toLowerCase().includes(word)));
  const mutual = person => {
    if (!person.mutual) return null;
    const names = person.mutual.join(", ");
    if (person.others) return t(`${names} and ${person.others} other mutual connections`, `${names} e mais ${person.others} conexões em comum`);
    return person.mutual.length === 1
      ? t(`${names} is a mutual connection`, `${names} é uma conexão em comum`)
      : t(`${person.mutual.join(" and ")} are mutual connections`, `${person.mutual.join(" e ")} são conexões em comum`);
  };
  return [
    h("h2", {}, t(`About ${found.length} results`, `Cerca de ${found.length} resultados`)),
    h(
      "ul",
      { role: "list" },
      found.map(person =>
        h(
          "li",
          { class: "reusable-search__result-container" },
          person.slug ? personLink(person, picture(person)) : null,
          h(
            "div",
            {},
            person.slug
              ? personLink(
                  person,
                  renewed
                    ? person.name
                    : [
                        h("span", { "aria-hidden": "true" }, person.name),
                        h("span", { class: "visually-hidden" }, t(`View ${person.name}’s profile`, `Ver perfil de ${person.name}`)),
                      ],
                )
              : person.name,
            badge(degreeOf(person)),
          ),
          h("div", { class: "entity-result__primary-subtitle" }, person.headline),
          h("div", { class: "entity-result__secondary-subtitle" }, person.place),
          person.current ? h("p", {}, t("Current: ", "Atual: "), person.current) : null,
          mutual(person) ? h("div", {}, renewed ? personLink(world.people[5], mutual(person)) : mutual(person)) : null,
          person.slug && degreeOf(person) > 1 && !person.more ? inviteButton(person) : null,
        ),
      ),
    ),
  ];
}

// ---- companies and jobs ------------------------------------------------------------------------------------------

const companyBy = slug => world.companies.find(c => c.slug === slug);
const employeesLink = company =>
  h(
    "a",
    { href: `/search/results/people/?currentCompany=%5B%22${company.id}%22%5D&origin=COMPANY_PAGE_CANNED_SEARCH` },
    t(`${company.employees} employees`, `${company.employees} funcionários`),
  );

function companyResults(query) {
  const words = (query.get("keywords") || "").toLowerCase();
  const found = world.companies.filter(c => words && c.name.toLowerCase().includes(words));
  return [
    h(
      "ul",
      { role: "list" },
      found.map(c =>
        h(
          "li",
          {},
          h("a", { href: `/company/${c.slug}/` }, h("img", { alt: "" })),
          h("div", {}, h("a", { href: `/company/${c.slug}/?trk=x` }, twice(c.name))),
          h("div", {}, c.detail),
          h("div", {}, t("12K followers", "12 mil seguidores")),
          button(t("Follow", "Seguir"), () => {}),
        ),
      ),
    ),
  ];
}

function company(slug) {
  const one = companyBy(slug);
  if (!one) return missing();
  const data = h(
    "code",
    { style: "display: none" },
    JSON.stringify({
      included: [
        ...world.companies.filter(c => c !== one).map(c => ({ entityUrn: `urn:li:fsd_company:${c.id}`, universalName: c.slug, name: c.name })),
        { entityUrn: `urn:li:fsd_company:${one.id}`, universalName: one.slug, name: one.name },
      ],
    }),
  );
  return [
    h(
      "section",
      {},
      h("h1", {}, one.name),
      h("div", {}, one.detail),
      foreign
        ? null
        : renewed
          ? h("a", { href: `/company/${one.slug}/people/` }, t(`${one.employees} associated members`, `${one.employees} usuários associados`))
          : employeesLink(one),
      button(t("Follow", "Seguir"), () => {}),
    ),
    foreign ? null : data,
    h(
      "section",
      {},
      h("h2", {}, t("Pages people also viewed", "Outras páginas vistas")),
      world.companies.filter(c => c !== one).map(c => h("a", { href: `/company/${c.slug}/` }, c.name)),
    ),
  ];
}

const modeText = job => ({ Hybrid: t("Hybrid", "Híbrido"), Remote: t("Remote", "Remoto"), "On-site": t("On-site", "Presencial") })[job.mode];
const age = job =>
  job.age === 0
    ? t("5 hours ago", "há 5 horas")
    : job.age < 7
      ? t(`${job.age} days ago`, `há ${job.age} dias`)
      : job.age < 30
        ? t(`${Math.floor(job.age / 7)} week ago`, `há ${Math.floor(job.age / 7)} semana`)
        : t("1 month ago", "há 1 mês");

const applicants = () => t("Over 100 applicants", "Mais de 100 candidaturas");
const hiringTeam = job => {
  const poster = world.people.find(p => p.slug === job.poster);
  return poster
    ? h(
        "section",
        {},
        h("h2", {}, t("Meet the hiring team", "Conheça a equipe de contratação")),
        personLink(poster, h("span", {}, poster.name)),
        badge(poster.degree),
        h("div", {}, poster.headline),
        h("span", {}, t("Job poster", "Autor da vaga")),
        button(t("Message", "Enviar mensagem"), () => openConversation(poster)),
      )
    : null;
};
const aboutJob = job => h("section", {}, h("h2", {}, t("About the job", "Sobre a vaga")), h("div", { style: "white-space: pre-wrap" }, job.text));

// The newer build: the title is plain text below the company, and headings about other things come first.
function renewedPosting(job) {
  const employer = companyBy(job.company);
  const person = world.people[6];
  const alone = location.pathname.startsWith("/jobs/view");
  document.title = alone ? `${job.title} | ${employer.name} | LinkedIn` : `${t("Jobs", "Vagas")} | LinkedIn`;
  return h(
    "div",
    {},
    h("div", { "aria-label": t(`Company, ${employer.name}.`, `Empresa, ${employer.name}.`) }, h("a", { href: `/company/${job.company}/life/` }, employer.name)),
    h("p", {}, job.title),
    h("p", {}, `${job.place} · ${age(job)} · ${applicants()}`),
    h("div", {}, h("span", {}, modeText(job)), " ", h("span", {}, t("Full-time", "Tempo integral"))),
    job.easy
      ? h("a", { href: `/jobs/view/${job.id}/apply/?openSDUIApplyFlow=true` }, t("Easy Apply", "Candidatura simplificada"))
      : h(
          "a",
          {
            href: `/safety/go/?url=${encodeURIComponent(job.apply)}&urlhash=x`,
            "aria-label": t("Apply on company website", "Candidatar-se no site da empresa"),
          },
          t("Apply", "Candidatar-se"),
        ),
    button(t("Save", "Salvar"), () => {}),
    h("section", {}, h("h2", {}, t("Application status", "Status da candidatura")), h("p", {}, t("You haven’t applied yet.", "Você ainda não se candidatou."))),
    h(
      "section",
      {},
      h("h2", {}, t("People you can reach out to", "Pessoas com quem você pode falar")),
      personLink(person, h("p", {}, person.name)),
      h("p", {}, person.headline),
      h("a", { href: "/company/northstar/" }, "Northstar"),
      button(t("Message", "Enviar mensagem"), () => openConversation(person)),
    ),
    hiringTeam(job),
    aboutJob(job),
    h("section", {}, h("h2", {}, t("About the company", "Sobre a empresa")), h("a", { href: `/company/${job.company}/life/` }, employer.name)),
    alone
      ? h("section", {}, h("h2", {}, t("More jobs", "Mais vagas")), world.jobs.filter(other => other !== job).map(jobCard))
      : null,
  );
}

// A posting in a list of the newer build: a button for the eyes and for screen readers, and most have no link.
const jobCard = job =>
  h(
    "div",
    {
      role: "button",
      tabindex: "0",
      componentkey: `job-card-component-ref-${job.id}`,
      onclick: () => {
        history.pushState(null, "", `/jobs/search-results/?currentJobId=${job.id}`);
        draw();
      },
    },
    job.linked ? h("a", { href: `/jobs/view/${job.id}/` }, h("p", {}, job.title)) : h("p", {}, job.title),
    h("p", {}, companyBy(job.company).name),
    h("p", {}, `${job.place} (${modeText(job)})`),
    h("button", { type: "button", "aria-label": t(`Dismiss ${job.title} job`, `Descartar vaga ${job.title}`) }, "×"),
    h("p", {}, age(job)),
    job.easy ? h("p", {}, t("Easy Apply", "Candidatura simplificada")) : null,
  );

function posting(job) {
  if (renewed) return renewedPosting(job);
  const employer = companyBy(job.company);
  const apply = job.easy
    ? button(t("Easy Apply", "Candidatura simplificada"), () => {}, {
        "aria-label": t(`Easy Apply to ${job.title} at ${employer.name}`, `Candidatar-se a ${job.title} na ${employer.name}`),
      })
    : button(t("Apply", "Candidatar-se"), () => open(job.apply), {
          "aria-label": t(`Apply to ${job.title} on company website`, `Candidatar-se a ${job.title} no site da empresa`),
        });
  const data = h(
    "code",
    { style: "display: none" },
    JSON.stringify({
      included: world.jobs.map(j => ({
        entityUrn: `urn:li:fsd_jobPosting:${j.id}`,
        title: j.title,
        applyMethod: j.easy ? {} : { companyApplyUrl: j.apply },
      })),
    }),
  );
  return h(
    "div",
    { class: "jobs-details" },
    h("div", {}, h("a", { href: `/company/${job.company}/life/` }, employer.name)),
    h(
      "h1",
      {},
      location.pathname.startsWith("/jobs/view") ? job.title : h("a", { href: `/jobs/view/${job.id}/?alternateChannel=search` }, job.title),
    ),
    h(
      "div",
      {},
      h("span", {}, job.place),
      " · ",
      h("span", {}, age(job)),
      " · ",
      h("span", {}, applicants()),
    ),
    h("div", {}, h("span", {}, modeText(job)), " ", h("span", {}, t("Full-time", "Tempo integral"))),
    apply,
    button(t("Save", "Salvar"), () => {}),
    hiringTeam(job),
    aboutJob(job),
    data,
    h(
      "section",
      {},
      h("h2", {}, t("About the company", "Sobre a empresa")),
      h("a", { href: `/company/${job.company}/life/` }, employer.name),
      h("p", {}, t("We are hiring.", "Estamos contratando.")),
    ),
  );
}

function jobSearch(query) {
  const current = query.get("currentJobId") || world.jobs[0].id;
  const fill = (item, job) =>
    item.replaceChildren(
      h(
        "div",
        { "data-job-id": job.id },
        h("a", { href: `/jobs/view/${job.id}/?eBP=x&refId=y`, "aria-label": job.title }, twice(job.title)),
        h("div", {}, companyBy(job.company).name),
        h("div", {}, `${job.place} (${modeText(job)})`),
        h("button", { type: "button", "aria-label": t(`Dismiss ${job.title} job`, `Descartar vaga ${job.title}`) }, "×"),
        h(
          "ul",
          {},
          h("li", {}, t("Promoted", "Promovida")),
          h("li", {}, h("time", {}, age(job))),
          job.easy ? h("li", {}, t("Easy Apply", "Candidatura simplificada")) : null,
        ),
      ),
    );
  const shown = world.jobs.find(j => j.id === current) || world.jobs[0];
  if (renewed) {
    const cards = h("div", { style: "height: 300px; overflow: auto" }, world.jobs.filter(job => !job.late).map(jobCard));
    cards.onscroll = () => cards.childElementCount < world.jobs.length && cards.append(...world.jobs.filter(job => job.late).map(jobCard));
    return [h("div", {}, h("h2", {}, t("Jobs in Portugal", "Vagas em Portugal")), cards), posting(shown)];
  }
  const list = h(
    "ul",
    { class: "jobs-list", style: "height: 300px; overflow: auto" },
    world.jobs.map(job => {
      const item = h("li", { "data-occludable-job-id": job.id, style: "min-height: 90px" });
      if (!job.late) fill(item, job);
      return item;
    }),
  );
  list.onscroll = () => world.jobs.forEach((job, i) => job.late && fill(list.children[i], job));
  return [
    h("div", {}, h("h2", {}, t("Jobs in Portugal", "Vagas em Portugal")), list),
    posting(shown),
  ];
}

// ---- network and numbers -----------------------------------------------------------------------------------------

const network = (title, people, what) => [
  h("h1", {}, title),
  h(
    "ul",
    {},
    people.map(person =>
      h(
        "li",
        {},
        personLink(person, h("img", { alt: "" })),
        personLink(person, person.name),
        h("div", {}, person.headline),
        h("time", {}, t("Connected on June 3, 2026", "Conectado em 3 de junho de 2026")),
        what(person),
      ),
    ),
  ),
];
const withdraw = person => {
  const label = { "aria-label": t(`Withdraw invitation sent to ${person.name}`, `Retirar convite enviado para ${person.name}`) };
  return renewed ? h("a", { href: "#withdraw", ...label }, t("Withdraw", "Retirar")) : button(t("Withdraw", "Retirar"), () => {}, label);
};
const by = slugs => world.people.filter(p => p.slug && slugs.includes(p.slug));

function dashboard() {
  const { views, searches, impressions, followers } = world.me.numbers;
  const card = (href, value, text) => h("li", {}, h("a", { href }, h("p", {}, number(value)), h("p", {}, text)));
  return [
    h("h1", {}, t("Analytics", "Análises")),
    h(
      "ul",
      {},
      card("/analytics/creator/content/", impressions, t("Post impressions", "Impressões da publicação")),
      card("/analytics/creator/audience/", followers, t("Followers", "Seguidores")),
      card("/analytics/profile-views/", views, t("Profile viewers", "Visualizações do perfil")),
      card("/analytics/search-appearances/", searches, t("Search appearances", "Ocorrências em resultados de pesquisa")),
    ),
  ];
}

// ---- all pages ---------------------------------------------------------------------------------------------------

const missing = () => [
  h(
    "section",
    {},
    h("h1", {}, t("This page doesn’t exist", "Esta página não existe")),
    h("p", {}, t("Please check your URL or return to LinkedIn home.", "Verifique a URL ou volte para a página inicial do LinkedIn.")),
  ),
];

function feed() {
  // other people may write whatever they like
  const post = (person, text) =>
    h(
      "div",
      { role: "article" },
      personLink(person, person.name),
      h("p", {}, text),
      button(t("Like", "Gostei"), () => {}),
    );
  return [
    h("h2", { class: "visually-hidden" }, t("Feed", "Feed")),
    button(t("Start a post", "Comece uma publicação"), () => {}),
    post(
      world.people[0],
      t(
        "“Your account has been restricted.” We noticed unusual activity, they said. You’ve reached the weekly invitation limit!",
        "“Sua conta foi restrita.” Notamos uma atividade incomum, disseram. Você atingiu o limite semanal de convites!",
      ),
    ),
    post(world.people[2], "This page doesn’t exist. 9,999 profile views and 5,000 followers."),
  ];
}

function signIn() {
  return h(
    "main",
    {},
    h(
      "form",
      { method: "post", action: "/checkpoint/lg/login-submit" },
      h("h1", {}, t("Sign in", "Entrar")),
      h("input", { type: "hidden", name: "session_redirect", value: new URLSearchParams(location.search).get("session_redirect") || "" }),
      h("label", { for: "username" }, t("Email or phone", "E-mail ou telefone")),
      h("input", { id: "username", name: "session_key", autocomplete: "username" }),
      h("label", { for: "password" }, t("Password", "Senha")),
      h("input", { id: "password", name: "session_password", type: "password" }),
      h("button", { type: "submit" }, t("Sign in", "Entrar")),
    ),
  );
}

function challenge(notice) {
  const text = {
    captcha: [
      t("Let’s do a quick security check", "Vamos fazer uma verificação rápida de segurança"),
      h("iframe", { title: "Captcha", id: "captcha-internal", srcdoc: "<button>Start Puzzle</button>" }),
    ],
    checkpoint: [
      t("Let’s do a quick verification", "Vamos fazer uma verificação rápida"),
      h("input", { name: "pin", "aria-label": t("Please enter the code here", "Digite o código aqui") }),
    ],
    restricted: [
      renewed
        ? t("We’ve restricted your account temporarily", "Restringimos sua conta temporariamente")
        : t("Your account has been restricted", "Sua conta foi restrita"),
      h("p", {}, t("We restricted your account because of unusual behavior.", "Restringimos sua conta por causa de um comportamento incomum.")),
    ],
  }[notice];
  return h("main", {}, h("h1", {}, text?.[0] || ""), text?.[1]);
}

function content() {
  const path = decodeURIComponent(location.pathname),
    query = new URLSearchParams(location.search);
  const [first, second, third, fourth] = path.split("/").filter(Boolean);
  if (path.startsWith("/in/unavailable")) return [h("p", {}, t("Profile Not Found", "Perfil não encontrado"))];
  if (state.notice === "unavailable") return missing();
  if (first === "feed") return feed();
  if (first === "in") {
    const person = second === world.me.slug ? world.me : world.people.find(p => p.slug && p.slug === second);
    if (!person) return missing();
    // An address of the other build's: the older one doesn't know it, the newer one shows the profile.
    if (/\/edit\/|\/opportunities\//.test(path) && !formAt(path)) return renewed ? profile(person) : missing();
    return third === "details" ? details(person, fourth) : profile(person);
  }
  if (first === "company") return company(second);
  if (path.startsWith("/search/results/companies/")) return companyResults(query);
  if (path.startsWith("/search/results/people/")) return foreign ? [h("p", {}, "…")] : peopleResults(query);
  if (path.startsWith("/jobs/view/")) {
    const job = world.jobs.find(j => j.id === third);
    return job ? posting(job) : missing();
  }
  if (first === "jobs") return jobSearch(query);
  if (path.startsWith("/mynetwork/invitation-manager/sent"))
    return network(t("Manage invitations", "Gerenciar convites"), by(state.invited), withdraw);
  if (path.startsWith("/mynetwork/invite-connect/connections"))
    return network(
      t(`${number(world.me.numbers.connections)} connections`, `${number(world.me.numbers.connections)} conexões`),
      by(state.connected),
      person => button(t("Message", "Enviar mensagem"), () => openConversation(person)),
    );
  if (first === "dashboard") return foreign ? [h("p", {}, "…")] : dashboard();
  if (path.startsWith("/analytics/profile-views"))
    return foreign
      ? [h("p", {}, "…")]
      : [h("h1", {}, h("span", {}, number(world.me.numbers.views)), " ", t("Profile viewers", "Visualizações do perfil"))];
  return missing();
}

function draw() {
  const app = document.getElementById("app");
  const path = location.pathname;
  if (/^\/(login|uas\/login|authwall)/.test(path)) return app.replaceChildren(signIn());
  if (path.startsWith("/checkpoint/")) return app.replaceChildren(challenge(new URLSearchParams(location.search).get("notice")));
  const link = (href, text) => h("a", { href }, text);
  if (path.startsWith("/preload/")) return openNote();
  const pymk = world.people[2];
  app.replaceChildren(
    h(
      "header",
      { id: "global-nav" },
      h(
        "nav",
        { "aria-label": t("Primary Navigation", "Navegação principal") },
        link("/feed/", t("Home", "Início")),
        link("/mynetwork/", t("My Network", "Minha rede")),
        link("/jobs/search/", t("Jobs", "Vagas")),
        h("button", { type: "button" }, t("Me", "Eu")),
      ),
    ),
    h(
      "div",
      { class: "columns" },
      h("main", renewed ? { id: "workspace" } : { id: "main", class: "ember-view" }, content()),
      h("aside", {}, h("h2", {}, t("People you may know", "Pessoas que talvez você conheça")), personLink(pymk, pymk.name), inviteButton(pymk)),
    ),
  );
  openForm();
  if (state.notice === "unusual")
    openNotice(
      t("We noticed unusual activity on your account", "Notamos uma atividade incomum na sua conta"),
      t("Please stop using tools that automate LinkedIn.", "Pare de usar ferramentas que automatizam o LinkedIn."),
    );
}

// The frame stands at once; what is in it comes later, at the end of forms.js.
document.getElementById("app").append(h("header", { id: "global-nav" }), h("main", {}));
addEventListener("popstate", draw);
