#include "apply/owner.h"

#include <span>

#include "adapters/outcomes.h"
#include "answers/wording.h"
#include "apply/find_form.h"
#include "apply/page_internal.h"
#include "apply/review_note.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "jobs/listed.h"
#include "jobs/sources.h"
#include "judge/form_texts.h"
#include "judge/normalise.h"
#include "sites/hosts.h"
#include "sites/postings.h"

namespace quillon::apply {
namespace {

struct Owner {
  std::string Site;     // of a job source: "Greenhouse"; empty: any other address
  std::string Company;  // its board there, or the domain; empty when the address names the site only
  std::string Text() const {
    if (Site.empty()) return Company;
    return Company.empty() ? Site : fmt::format("{} ({})", Company, Site);
  }
};

// "acme.wd5/External" is Acme's.
std::string_view boardOf(std::string_view slug) { return text::cut(slug, ".").before; }

Owner ownerOf(const Url& address) {
  if (const auto form = sites::ResolveForm(address.text()))
    return {std::string(jobs::FindSource(form->Source)->Label), std::string(boardOf(form->Slug))};
  const std::string host = address.hostName();
  return {"", sites::RegistrableDomain(host).value_or(host)};
}

std::string nameOf(const Owner& owner) {
  return judge::CompanyInAddress(owner.Site.empty() ? text::cut(owner.Company, ".").before
                                                    : std::string_view(owner.Company));
}

bool isExcluded(const std::string& name, const profile::Profile& profile) {
  constexpr size_t telling = 3;  // letters
  return std::ranges::any_of(profile.Preferences.ExcludedCompanies, [&](const std::string& company) {
    const std::string other = judge::CompanyInAddress(company);
    return std::min(name.size(), other.size()) >= telling && (name.starts_with(other) || other.starts_with(name));
  });
}

store::FieldResult noteOf(const Owner& owner) {
  return ReviewNote(i18n::T("Whose form this is", "De quem é este formulário"), owner.Text());
}
// The name of a form without its step, which follows the number of the posting or of the application. A year is none.
std::string withoutStep(std::string_view form) {
  static const Pattern number(R"(\d{3})"), year(R"(^(19|20)\d\d$)");
  const auto parts = text::split(form, "/");
  size_t last = text::contains(form, "?") ? 0 : parts.size() - 1;
  while (last > 0 && (!number.matches(parts[last]) || year.matches(parts[last]))) --last;
  return last == 0 ? std::string(form) : text::join(std::span(parts).first(last + 1), "/");
}
// In whichever language it was written, and whichever step the form began with: a site may have kept the first ones.
bool isNoteOf(const store::FieldResult& field, const Owner& owner) {
  return field.FieldType == noteOf(owner).FieldType && withoutStep(field.Value) == withoutStep(owner.Text());
}

// What a form is called whose site nobody knows: where it stands, with what of its address names it there.
std::string formAt(const Url& address) {
  std::string name = address.hostName() + std::string(text::trimRightOf(text::cut(address.Path, ";").before, "/"));
  std::string sign = "?";
  const Query query = address.query();
  for (const auto& [key, value] : query.items()) {
    if (sites::IsVisitMark(key)) continue;
    name += std::exchange(sign, "&") + key + "=" + value;
  }
  return name;
}

// Whether a page stands beneath that of a posting, which its number names: it is a step of that one's form. A site that
// has kept the first steps goes on with a later one.
bool isBeneath(const Url& posting, const Url& page) {
  static const Pattern number(R"(\d{3})");
  return posting.hostName() == page.hostName() && number.matches(posting.Path) &&
         page.Path.starts_with(std::string(text::trimRightOf(posting.Path, "/")) + "/");
}

// What the page says over its posting. The same address may show another job a day later.
std::string headingOf(const forms::Run& run) {
  constexpr size_t most = 400;  // characters
  const auto heading = LookAt<std::string>(
      run, "() => [document.title, ...[...document.querySelectorAll('h1, h2')].map(one => one.innerText)].join('\\n')");
  return std::string(text::firstCharacters(heading.value_or(""), most));
}
// Whether it names the job: with most of the words of its title.
bool namesJob(std::string_view heading, const jobs::Job& job) {
  const std::string said = " " + judge::Normalize(heading) + " ", title = judge::Normalize(job.Title);
  const auto words = text::fields(title);
  const auto there =
      std::ranges::count_if(words, [&](auto word) { return text::contains(said, fmt::format(" {} ", word)); });
  return there > 0 && 2 * size_t(there) > words.size();
}

// Whether the page names the posting's company, and its job by all its title. Neither counts in a list of others.
struct Named {
  bool Company = false, Job = false;
};
Named namedOn(const forms::Run& run, const jobs::Job& job) {
  static const std::string script = browser::PageScript(
      "() => [document.title, rawText(document.body, 'a, li'), ...deepAll(document, 'header, "
      "[role=banner]').map(textOf)]"
      ".join('\\n')");
  const std::string said = judge::Normalize(LookAt<std::string>(run, script).value_or(""));
  const auto holds = [&](const std::string& name) { return !name.empty() && answers::HasPhrase(said, name); };
  return {holds(judge::NormalizeCompany(job.Company)), holds(judge::Normalize(job.Title))};
}

enum class Carries { All, Another, Untold };
Carries carries(const jobs::Job& job, const Url& address) {
  const auto form = sites::ResolveForm(address.text());
  if (!form || (form->Slug.empty() && form->ID.empty())) return Carries::Untold;
  const auto same = [](std::string_view told, std::string_view known) {
    return told.empty() || text::equalFold(told, known);
  };
  // What follows the company's name tells where its board stands.
  if (form->Source != job.Source || !same(boardOf(form->Slug), boardOf(job.BoardSlug)) ||
      !same(form->ID, job.ExternalID))
    return Carries::Another;
  return form->ID.empty() ? Carries::Untold : Carries::All;
}

}  // namespace

bool IsOthers(const jobs::Job& job, const Url& address) {
  return jobs::IsListed(job) && carries(job, address) == Carries::Another;
}

std::function<Result<std::optional<store::FieldResult>>(std::string_view address)> OwnerCheck(const Url& start,
                                                                                              const forms::Run& run) {
  return [&run, start, first = ownerOf(start), host = std::string(), frame = Url(), named = std::vector<std::string>()](
             std::string_view page) mutable -> Result<std::optional<store::FieldResult>> {
    const auto address = Url::parse(page);
    if (!address || address->hostName().empty()) return std::nullopt;
    const jobs::Job& job = run.Applicant.Job;
    Owner owner = ownerOf(*address);
    // The site itself has led from its posting to its form.
    if (owner.Company.empty() && owner.Site == first.Site) owner = first;
    const std::string whose = owner.Text();

    if (jobs::IsListed(job)) {
      const Carries found = carries(job, *address);
      if (found == Carries::All) return std::nullopt;
      if (found == Carries::Another)
        return i18n::Errorf("{}: it belongs to another posting, of {}", "{}: ele é de outra vaga, de {}",
                            adapters::ErrOthersForm, whose);
      if (!run.Watched)
        return i18n::Errorf("{}: its address ({}) doesn't name this posting",
                            "{}: o endereço dele ({}) não diz que é desta vaga", adapters::ErrOthersForm, whose);
    }
    const std::string name = nameOf(owner);
    // Many forms of many companies stand on sites that nobody knows: it is the reviewed one, or another.
    const bool strange = owner.Site.empty() && run.Guard && !run.Guard->IsOwn(address->hostName());
    if (strange) {
      const bool framed = run.Tab.Address(run.Life.withTimeout(PageLimit)).value_or("") != page;
      const auto leadsOn = [&](const Url& from) {
        return from.hostName() == address->hostName() && !NamesAnotherPosting(from, *address);
      };
      if (framed ? leadsOn(frame) : address->hostName() == host) return std::nullopt;  // its next step
      const auto entry = Url::parse(run.Guard->Entry());
      const bool begins = host.empty() && !framed && entry && leadsOn(*entry);
      if (host.empty()) host = address->hostName();
      if (framed && address->hostName() == host) frame = *address;
      owner.Company = formAt(isBeneath(start, *address) ? start : begins ? *entry : *address);
    }
    const std::string form = owner.Text();
    if (!strange && name == judge::CompanyInAddress(job.Company)) return std::nullopt;
    if (isExcluded(name, run.Applicant.Profile))
      return i18n::Errorf("{}: it is that of {}, which you have excluded", "{}: ele é de {}, que você excluiu",
                          adapters::ErrOthersForm, whose);
    if (run.Permit) {
      if (!strange && whose == first.Text()) return std::nullopt;  // the posting's own address names it
      const auto& seen = (*run.Permit)->Reviewed;
      auto note = std::ranges::find_if(seen, [&](const auto& field) { return isNoteOf(field, owner); });
      const std::string heading = strange ? headingOf(run) : "";
      // Some give each visit a number of its own: "/apply?s=103".
      const auto isVisited = [&](const store::FieldResult& field) {
        return field.FieldType == noteOf(owner).FieldType && namesJob(field.Statement, job) &&
               text::cut(field.Value, "?").before == text::cut(owner.Text(), "?").before;
      };
      const Named named = strange ? namedOn(run, job) : Named();
      const bool isOurs = named.Job || namesJob(heading, job);
      // A site that has kept the first steps, or leads from one of its hosts to the next, shows whose form it is.
      const auto isMoved = [&](const store::FieldResult& field) {
        const auto reviewed = Url::parse("https://" + field.Value);
        return field.FieldType == noteOf(owner).FieldType && reviewed &&
               guard::SameSite(reviewed->hostName(), address->hostName()) && !NamesAnotherPosting(*reviewed, *address);
      };
      if (note == seen.end() && namesJob(heading, job)) note = std::ranges::find_if(seen, isVisited);
      if (note == seen.end() && named.Company && isOurs) note = std::ranges::find_if(seen, isMoved);
      if (note != seen.end() && !heading.empty() && namesJob(note->Statement, job) && !isOurs)
        return i18n::Errorf("{}: this address shows another job now: {}",
                            "{}: este endereço agora mostra outra vaga: {}", adapters::ErrOthersForm,
                            text::squash(heading));
      if (note != seen.end()) return std::nullopt;
      return i18n::Errorf("{}: it is that of {}, and you haven't reviewed that one — run the dry run again",
                          "{}: ele é de {}, e esse você não revisou — faça o teste de novo", adapters::ErrOthersForm,
                          form);
    }
    if (std::ranges::find(named, form) != named.end()) return std::nullopt;
    named.push_back(form);
    store::FieldResult note = noteOf(owner);
    if (strange) note.Statement = headingOf(run);
    return note;
  };
}

guard::AddressTest SameOwner(const std::vector<std::string>& addresses) {
  std::vector<Owner> owners;
  for (const std::string& text : addresses)
    if (const auto address = Url::parse(text)) owners.push_back(ownerOf(*address));
  return [owners](const Url* address) {
    const auto form = address ? sites::ResolveForm(address->text()) : std::nullopt;
    if (!form || form->ID.empty()) return true;
    const Owner other = ownerOf(*address);
    return other.Company.empty() || std::ranges::any_of(owners, [&](const Owner& owner) {
             return owner.Site == other.Site &&
                    (owner.Company.empty() || text::equalFold(owner.Company, other.Company));
           });
  };
}

}  // namespace quillon::apply
