#pragma once
// A failed call as the page gets it: the page shows the text, and decides by the kind, never by the text.
#include "base/json.h"

namespace quillon::app {

struct Failure {
  std::string Message;
  std::string Kind;   // one of FailureKinds, or empty
  std::string About;  // what FailureKinds says
  static void fields(auto& self, auto&& field) {
    field("message", self.Message);
    field("kind", self.Kind, json::omitEmpty);
    field("about", self.About, json::omitEmpty);
  }
};

inline constexpr std::string_view FailureKinds[] = {
    "unreachable",         // no answer from the service, at the address `About`
    "another_user",        // of this computer answers there
    "signed_out",          // nobody is signed in, or no more
    "wrong_password",      // the service refused, as in the next five; `About` is what it said
    "invalid_key",         // 401
    "suspended",           // 403
    "too_many",            // 429
    "service_fault",       // 500
    "refused",             // any other status
    "sign_in_stopped",     // by the user, before the browser was done
    "applying",            // another batch does
    "applying_elsewhere",  // another window does; `About` is its process
    "searching",           // another run does
    "unknown_mode",        // of applying
    "not_found",           // in the database
    "disk_full",           // for the database or a file
    "restarting",          // for an update
    "shutting_down",       // and no call begins any more
};

Failure FailureOf(const Error& error);

}  // namespace quillon::app
