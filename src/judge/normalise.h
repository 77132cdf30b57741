#pragma once
// The plain forms in which names, places and texts are compared. All of them are pure, take any bytes, and are safe
// from any thread.
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"

namespace quillon::judge {

// Lower case, accents folded, only letters and digits, single blanks: "Ação – São Paulo!" is "acao sao paulo". Only
// precomposed letters are folded; a combining accent separates words like any other sign. Stored keys are made of it,
// so it never changes.
std::string NormText(std::string_view text);

// NormText of a company's name without its legal suffixes: "Acme, Inc." is "acme". One word always remains. Stored keys
// are made of it, so it knows only some of them (jobs/companies.h).
std::string NormalizeCompany(std::string_view name);
// The same as addresses and boards are called after it, which know neither blanks nor umlauts: "baeckerei-kluge" is
// Bäckerei Kluge GmbH's.
std::string CompanyInAddress(std::string_view name);

// What tells that two postings are the same job: company, title, location and department in their plain forms. Kept
// with every stored job, so it never changes.
std::string DedupeKey(const jobs::Job& job);

// Lower case, without the dot that may end a full host name.
std::string NormHost(std::string_view host);

// The parts of a place for display: "São Paulo, Brazil". Empty parts go, and parts that repeat the one before.
std::string JoinPlace(const std::vector<std::string_view>& parts);

// Every word with its first letter in upper case, the rest unchanged.
std::string TitleWords(std::string_view text);

}  // namespace quillon::judge
