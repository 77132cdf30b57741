#include "apply/owner.h"

#include <set>
#include <span>

#include "adapters/outcomes.h"
#include "answers/wording.h"
#include "apply/find_form.h"
#include "apply/page_internal.h"
#include "apply/review_note.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "jobs/companies.h"
#include "jobs/listed.h"
#include "jobs/sources.h"
#include "judge/form_texts.h"
#include "judge/normalise.h"
#include "sites/hosts.h"
#include "sites/postings.h"

namespace quillon::apply {
namespace {

struct Owner {
  std::string Site;  // the name of a known job site, such as "Greenhouse"; empty for all others
  // the company's board on that site, or else the domain; empty if the address only names the site
  std::string Company;
  std::string Text() const {
    if (Site.empty()) return Company;
    return Company.empty() ? Site : fmt::format("{} ({})", Company, Site);
  }
};

// "acme.wd5/External" belongs to "acme".
std::string_view boardOf(std::string_view slug) { return text::cut(slug, ".").before; }

Owner ownerOf(const Url& address) {
  if (const auto form = sites::ResolveForm(address.text()))
    return {std::string(jobs::FindSource(form->Source)->Label), std::string(boardOf(form->Slug))};
  const std::string host = address.hostName();
  return {"", sites::RegistrableDomain(host).value_or(host)};
}

// Whether what an address tells, if anything, is this. Boards don't tell their names in small and capital letters.
bool fits(std::string_view told, std::string_view known) { return told.empty() || text::equalFold(told, known); }

store::FieldResult noteOf(const Owner& owner) {
  return ReviewNote(i18n::T("Whose form this is", "De quem é este formulário"), owner.Text());
}
// The name of a form without its step. The step follows behind the number of the posting or of the application; a year
// isn't such a number.
std::string withoutStep(std::string_view form) {
  static const Pattern number(R"(\d{3})"), year(R"(^(19|20)\d\d$)");
  const auto parts = text::split(form, "/");
  size_t last = text::contains(form, "?") ? 0 : parts.size() - 1;
  while (last > 0 && (!number.matches(parts[last]) || year.matches(parts[last]))) --last;
  return last == 0 ? std::string(form) : text::join(std::span(parts).first(last + 1), "/");
}
// Whether a record is the review's note about this form. The note may be in either language, and the form may have
// begun at another step, because some sites keep the first ones.
bool isNoteOf(const store::FieldResult& field, const Owner& owner) {
  return field.FieldType == noteOf(owner).FieldType && withoutStep(field.Value) == withoutStep(owner.Text());
}

// Whether two names may belong to the same form, if its address contains no number. They may differ by the step, by the
// site's server ("eu1", "eu7"), or by the visit ("?s=102"). Any other difference may mean another company.
bool mayBeSame(std::string_view form, std::string_view other) {
  static const Pattern machine(R"(^(www|web|app|apply|eu|us|srv|server|node|prod)\d+\.)"),
      step(
          R"((?i)/(about-?you|apply|contact|details|documents?|education|experience|personal|profile|questions?|review|)"
          R"(start|steps?-?\d?|summary|work)$)"),
      names(R"((?i)form|job|vaga|vacan|posi|post|offer|oferta|stell|req|compan|empresa|firm|client|customer|employer|)"
            R"(tenant|account|org|board|slug|id$|^[cfjp]$)");
  const auto [place, query, asked] = text::cut(form, "?");
  const auto [otherPlace, otherQuery, otherAsked] = text::cut(other, "?");
  const auto plain = [](std::string_view text) { return step.replaceAll(machine.replaceAll(text, ""), ""); };
  if (asked != otherAsked || plain(place) != plain(otherPlace)) return false;
  const auto items = text::split(query, "&"), others = text::split(otherQuery, "&");
  return std::ranges::equal(items, others, [](std::string_view item, std::string_view now) {
    const std::string_view key = text::cut(item, "=").before;
    return item == now || (key == text::cut(now, "=").before && !names.matches(key));
  });
}

// The name of a form on an unknown site: its address without the parts that only belong to this visit.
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

// Whether a page's address continues that of a posting with a number. Then it is a step of that posting's form. A site
// that has kept the first steps begins with a later one.
bool isBeneath(const Url& posting, const Url& page) {
  static const Pattern number(R"(\d{3})");
  return posting.hostName() == page.hostName() && number.matches(posting.Path) &&
         page.Path.starts_with(std::string(text::trimRightOf(posting.Path, "/")) + "/");
}

// The headings of the page. The same address may show another job a day later.
std::string headingOf(const forms::Run& run) {
  constexpr size_t most = 400;  // characters
  const auto heading = LookAt<std::string>(
      run, "() => [document.title, ...[...document.querySelectorAll('h1, h2')].map(one => one.innerText)].join('\\n')");
  return std::string(text::firstCharacters(heading.value_or(""), most));
}
// Whether a heading names the job: it must contain most words of the job's title.
bool namesJob(std::string_view heading, const jobs::Job& job) {
  const std::string said = " " + judge::Normalize(heading) + " ", title = judge::Normalize(job.Title);
  const auto words = text::fields(title);
  const auto there =
      std::ranges::count_if(words, [&](auto word) { return text::contains(said, fmt::format(" {} ", word)); });
  return there > 0 && 2 * size_t(there) > words.size();
}

// Whether the page names the posting's company, and the whole title of its job. Links and lists don't count, because
// they may name other jobs.
struct Named {
  bool Company = false, Job = false;
};
Named namedOn(const forms::Run& run, const jobs::Job& job) {
  static const std::string script = browser::PageScript(
      "() => [document.title, rawText(document.body, 'a, li'), ...deepAll(document, 'header, "
      "[role=banner]').map(textOf)]"
      ".join('\\n')");
  const std::string said = judge::Normalize(LookAt<std::string>(run, script).value_or(""));
  const std::string title = judge::Normalize(job.Title);
  return {jobs::IsNamedIn(job.Company, said), !title.empty() && answers::HasPhrase(said, title)};
}

enum class Carries { All, Another, Untold };
Carries carries(const jobs::Job& job, const Url& address) {
  const auto form = sites::ResolveForm(address.text());
  if (!form || (form->Slug.empty() && form->ID.empty())) return Carries::Untold;
  // The rest of the board's name only tells on which server it stands.
  if (form->Source != job.Source || !fits(boardOf(form->Slug), boardOf(job.BoardSlug)) ||
      !fits(form->ID, job.ExternalID))
    return Carries::Another;
  return form->ID.empty() ? Carries::Untold : Carries::All;
}

}  // namespace

bool IsOthers(const jobs::Job& job, const Url& address) {
  return jobs::IsListed(job) && carries(job, address) == Carries::Another;
}

namespace {

using Note = std::optional<store::FieldResult>;  // a note for the review

class Check {
 public:
  Check(const Url& start, const forms::Run& run) : run_(run), start_(start), first_(ownerOf(start)) {}

  // Fails when what is typed into this page would reach somebody else. In a dry run it may give a note for the review.
  Result<Note> At(const std::string& page) {
    const auto address = Url::parse(page);
    if (!address || address->hostName().empty()) return std::nullopt;
    Owner owner = ownerOf(*address);
    // A posting's page on that site has led to its form, so the company is still the same.
    if (owner.Company.empty() && owner.Site == first_.Site) owner = first_;
    const jobs::Job& job = run_.Applicant.Job;
    if (jobs::IsListed(job)) {
      const Carries found = carries(job, *address);
      if (found == Carries::All) return std::nullopt;
      TRY(mayBeListed(found, owner));
    }
    // On an unknown site many companies may have forms, so it must be exactly the form that was reviewed.
    const std::string company = owner.Company, whose = owner.Text();
    const bool strange = owner.Site.empty() && run_.Guard && !run_.Guard->IsOwn(address->hostName());
    if (strange) {
      if (isNextStep(*address, page)) return std::nullopt;
      owner.Company = formAt(beginOf(*address, page));
    } else if (jobs::OwnsDomain(job.Company, company)) {
      return std::nullopt;
    }
    const jobs::ExcludedCompanies excluded(run_.Applicant.Profile.Preferences.ExcludedCompanies);
    if (!excluded.FindInAddress(text::cut(company, ".").before).empty())
      return i18n::Errorf("{}: it is that of {}, which you have excluded", "{}: ele é de {}, que você excluiu",
                          adapters::ErrOthersForm, whose);
    if (!run_.Permit) return noted(owner, strange);
    // otherwise the posting's own address names the company
    if (strange || whose != first_.Text()) TRY(isReviewed(owner, strange));
    return std::nullopt;
  }

 private:
  // Fails if a listed posting's form belongs to another posting, or doesn't say to which one.
  Result<void> mayBeListed(Carries found, const Owner& owner) const {
    if (found == Carries::Another)
      return i18n::Errorf("{}: it belongs to another posting, of {}", "{}: ele é de outra vaga, de {}",
                          adapters::ErrOthersForm, owner.Text());
    if (!run_.Watched)
      return i18n::Errorf("{}: its address ({}) doesn't name this posting",
                          "{}: o endereço dele ({}) não diz que é desta vaga", adapters::ErrOthersForm, owner.Text());
    return {};
  }

  // ---- on sites that nobody knows ----

  bool isFramed(const std::string& page) const {
    return run_.Tab.Address(run_.Life.withTimeout(PageLimit)).value_or("") != page;
  }
  static bool leadsOn(const Url& from, const Url& to) {
    return from.hostName() == to.hostName() && !NamesAnotherPosting(from, to);
  }
  // Whether the form has led on from an earlier step to this address, in the page or in its frame.
  bool isNextStep(const Url& address, const std::string& page) const {
    return leadsOn(isFramed(page) ? frame_ : page_, address);
  }
  // The address by which the form is named: the posting's own if the form continues it, or the one by which the tab
  // came to the site.
  Url beginOf(const Url& address, const std::string& page) {
    const bool framed = isFramed(page);
    const auto entry = Url::parse(run_.Guard->Entry());
    const bool begins = page_.Host.empty() && !framed && entry && leadsOn(*entry, address);
    if (page_.Host.empty()) page_ = address;
    if (framed && address.hostName() == page_.hostName()) frame_ = address;
    return isBeneath(start_, address) ? start_ : begins ? *entry : address;
  }

  // ---- the review ----

  Note noted(const Owner& owner, bool strange) {
    if (!noted_.insert(owner.Text()).second) return std::nullopt;
    store::FieldResult note = noteOf(owner);
    if (strange) note.Statement = headingOf(run_);
    return note;
  }
  // Fails if the review didn't show this form. The page's own text can only count against it, because a page can write
  // anything.
  Result<void> isReviewed(const Owner& owner, bool strange) const {
    const jobs::Job& job = run_.Applicant.Job;
    const auto& seen = (*run_.Permit)->Reviewed;
    const std::string heading = strange ? headingOf(run_) : "";
    const Named named = strange ? namedOn(run_, job) : Named();
    const bool isOurs = named.Job || namesJob(heading, job);
    auto note = std::ranges::find_if(seen, [&](const auto& field) { return isNoteOf(field, owner); });
    if (note == seen.end() && isOurs)
      note = std::ranges::find_if(seen, [&](const store::FieldResult& field) {
        const bool atSamePlace = text::cut(field.Value, "?").before == text::cut(owner.Text(), "?").before;
        return field.FieldType == noteOf(owner).FieldType && mayBeSame(field.Value, owner.Text()) &&
               (atSamePlace ? namesJob(field.Statement, job) : named.Company);
      });
    if (note == seen.end())
      return i18n::Errorf("{}: it is that of {}, and you haven't reviewed that one — run the dry run again",
                          "{}: ele é de {}, e esse você não revisou — simule de novo", adapters::ErrOthersForm,
                          owner.Text());
    if (!heading.empty() && namesJob(note->Statement, job) && !isOurs)
      return i18n::Errorf("{}: this address shows another job now: {}", "{}: este endereço agora mostra outra vaga: {}",
                          adapters::ErrOthersForm, text::squash(heading));
    return {};
  }

  const forms::Run& run_;
  const Url start_;
  const Owner first_;
  Url page_, frame_;             // the first page of the site with a form, and the frame in which a form stands
  std::set<std::string> noted_;  // notes that the review already has
};

}  // namespace

std::function<Result<Note>(std::string_view address)> OwnerCheck(const Url& start, const forms::Run& run) {
  return [check = std::make_shared<Check>(start, run)](std::string_view page) { return check->At(std::string(page)); };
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
             return owner.Site == other.Site && fits(owner.Company, other.Company);
           });
  };
}

}  // namespace quillon::apply
