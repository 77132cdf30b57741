#pragma once
// When two names are one company. Boards, forms and candidates write them differently ("ACME S.A.", "Acme, Inc"), and
// how much may differ depends on what the answer is for: there is one comparison for each purpose, and all of them are
// here.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::jobs {

// ---- legal forms --------------------------------------------------------------------------------------------------

// Which legal forms are taken off. Names in stored keys lose only those that the program knew when it stored the first
// of them, so that old and new keys stay the same; names that are only compared lose all.
enum class LegalForms { all, ofJobKeys, ofAnswerKeys };

// A name in small letters, plain words apart by single blanks ("acme s a"), without the words behind it that aren't
// part of it: its legal form, and that it is a group. One word always remains.
std::string WithoutLegalForms(std::string name, LegalForms forms = LegalForms::all);

// ---- a posting's company ------------------------------------------------------------------------------------------

// In the keys by which stored postings are the same job: "Acme, Inc." is "acme". It never changes, so it knows only
// some legal forms.
std::string NormalizeCompany(std::string_view name);
// The same as it stands in web addresses and in the names of boards, which have neither blanks nor umlauts: both
// "Bäckerei Kluge GmbH" and "baeckerei-kluge" are "backereikluge".
std::string CompanyInAddress(std::string_view name);
// Equal for all openings of one employer, however each board writes its name: "ACME S.A." and "Acme, Inc" are "acme".
// Empty when the name has no letters. It is stored nowhere.
std::string EmployerKey(std::string_view name);
// Whether openings on different boards are one employer's, by these names.
bool IsSameEmployer(std::string_view a, std::string_view b);
// Whether a posting's text names the employer. A name of one word never does: it may mean anything.
bool NamesEmployer(std::string_view text, std::string_view name);

// ---- the companies of a career, and those that forms ask about ----------------------------------------------------

// The words that make up the name: "coca cola" for "The Coca-Cola Company", "aroeira" for "Grupo Aroeira".
std::string BareCompany(std::string_view name);
// For a job that the program itself has copied, where only letter case and blanks may differ: whether both names are
// written alike.
bool IsWrittenAlike(std::string_view a, std::string_view b);
// For questions about former employers: whether one name is a part of the other, as "Acme" is of "Acme Health".
bool IsPartOfOther(std::string_view a, std::string_view b);
// For jobs that two résumés tell of: whether one name begins with the other, as "North Star Labs" does with
// "Northstar". Each may consist of several ("ACME Ltda. / Acme Brasil"). Never for words that name no employer, such as
// "freelance".
bool BeginsWithOther(std::string_view a, std::string_view b);

// ---- excluded companies -------------------------------------------------------------------------------------------

// The employers for whom a candidate won't work.
class ExcludedCompanies {
 public:
  explicit ExcludedCompanies(const std::vector<std::string>& names);
  bool empty() const { return companies_.empty(); }
  // All of these answer the excluded name as the candidate wrote it, or nothing.

  // "The Boeing Company" excludes Boeing, and "Boeing" also Boeing Aerospace.
  std::string_view Find(std::string_view company) const;
  // For a text that begins with the company's name: "Boeing, which is looking for" …
  std::string_view FindAtStart(std::string_view text) const;
  // For the name of a board or a domain: "boeingcareers".
  std::string_view FindInAddress(std::string_view name) const;

 private:
  struct Company {
    std::string written, name;
  };
  std::vector<Company> companies_;
};

// ---- whose page it is ---------------------------------------------------------------------------------------------

// Whether a domain ("acme.com"), or the name of a board ("acme"), is the company's own.
bool OwnsDomain(std::string_view company, std::string_view domain);
// Whether a page's text, in small letters and plain words, names the company.
bool IsNamedIn(std::string_view company, std::string_view text);

}  // namespace quillon::jobs
