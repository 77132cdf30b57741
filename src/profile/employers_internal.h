#pragma once
// When two names are the same employer.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::profile {

using NameWords = std::vector<std::string>;

// Whether the first name, written as one word, is how the second one begins: "northstar" and "north star labs". Never
// for names that tell no employer ("freelance").
bool leadingWords(const NameWords& name, const NameWords& other);
// Whether one of the names that a text gives ("ACME Ltda. / Acme Brasil") is how one of the other text's begins.
bool similarCompany(std::string_view x, std::string_view y);

// The words of a name without a leading "the" and the legal form at its end.
NameWords companyWords(std::string_view name);
double companySimilarity(std::string_view x, std::string_view y);  // from 0 to 1

}  // namespace quillon::profile
