#pragma once
#include <string>

#include "base/json.h"

namespace quillon::adapters {

// What the program lets a site description touch.
// Patterns are regular expressions over the whole address of a request; of a step, over method, blank and address.
struct HostAuthority {
  std::string Source;
  List<std::string> Hosts;            // where its tab may go and fill, and the hosts under them
  List<std::string> QueryParams;      // that mark its form in another site's page
  List<std::string> FillEndpoints;    // what filling may send: files, look-ups
  List<std::string> UploadEndpoints;  // readers of résumés, which the user may forbid
  List<std::string> StepEndpoints;    // saves between the steps of a form
  List<std::string> SaveEndpoints;    // saves of single answers as they are set, which only a submit may make
  std::string NativePolicy;           // the behaviour of the program itself that it relies on
  bool AutoSubmit = false;            // may ever send without the user: only where a dry run sees the whole form
  // This text is digested into every approval: not a byte of it may change.
  static void fields(auto& self, auto&& field) {
    field("Source", self.Source);
    field("Hosts", self.Hosts);
    field("QueryParams", self.QueryParams);
    field("FillEndpoints", self.FillEndpoints);
    field("UploadEndpoints", self.UploadEndpoints);
    field("StepEndpoints", self.StepEndpoints, json::omitEmpty);
    field("SaveEndpoints", self.SaveEndpoints, json::omitEmpty);
    field("NativePolicy", self.NativePolicy, json::omitEmpty);
    field("AutoSubmit", self.AutoSubmit);
  }
};

}  // namespace quillon::adapters
