#pragma once
// Companies by their names. Everybody writes these in a way of his own, and each purpose has its own measure of when
// two of them are one. Whoever compares companies does it by one of these.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::jobs {

// ---- legal forms --------------------------------------------------------------------------------------------------

// Stored keys are made of names without the forms that were known when the first of them were stored. These stay the
// same for ever; whoever compares names that stand nowhere takes off all.
enum class LegalForms { all, ofJobKeys, ofAnswerKeys };

// A name in small letters, plain words apart by single blanks ("acme s a"), without the words behind it that aren't
// part of it: its legal form, and that it is a group. One word always remains.
std::string WithoutLegalForms(std::string name, LegalForms forms = LegalForms::all);

// ---- a posting's company ------------------------------------------------------------------------------------------

// In the keys by which stored postings are the same job: "Acme, Inc." is "acme". It never changes, so it knows only
// some legal forms.
std::string NormalizeCompany(std::string_view name);
// The same as addresses and boards are called after it, which know neither blanks nor umlauts: "baeckerei-kluge" is
// Bäckerei Kluge GmbH's.
std::string CompanyInAddress(std::string_view name);
// By which an employer's openings and applications are found together, however each board writes it: "ACME S.A." and
// "Acme, Inc" are one. Empty when the name tells nobody.
std::string EmployerKey(std::string_view name);

// The employers for whom a candidate won't work.
class ExcludedCompanies {
 public:
  explicit ExcludedCompanies(const std::vector<std::string>& names);
  bool empty() const { return companies_.empty(); }
  // The name, as he wrote it, that means this company; empty when none does. "The Boeing Company" means Boeing,
  // "Boeing" also Boeing Aerospace.
  std::string_view Find(std::string_view company) const;
  // The one that a text begins with: "Boeing, which is looking for" …
  std::string_view FindAtStart(std::string_view text) const;

 private:
  struct Company {
    std::string written, name;
  };
  std::vector<Company> companies_;
};

}  // namespace quillon::jobs
