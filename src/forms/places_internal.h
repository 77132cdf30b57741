#pragma once
// Finds his home among the towns, postal codes and addresses that a form offers.
#include "answers/resolver.h"

namespace quillon::forms {

bool isPlace(std::string_view intent);
bool hasPostcode(std::string_view place);
// The position of the option that means this place, or -1. If the options contain postal codes, it must be his.
int choosePlace(const answers::Resolver& known, std::string_view place, const std::vector<std::string>& options);
// Whether the place is his town written with a postal code that his profile doesn't contain.
bool tellsPostcode(const answers::Resolver& known, std::string_view place);
// The position of his own address in a list for "14 High Street": the only one in his town, or -1.
int homeAmong(const answers::Resolver& known, std::string_view street, const std::vector<std::string>& addresses);

}  // namespace quillon::forms
