#pragma once
// Sends one crash report to the Quillon service. Reports carry no account: any installation may send them.
#include <string>
#include <string_view>

#include "crash/report.h"
#include "net/http.h"

namespace quillon::crash {

// An answer that isn't success: `result.error().as<UploadError>()`.
struct UploadError {
  int Code = 0;
  std::string Msg;  // the service's own words, may be empty
  std::string text() const;
  bool Permanent() const { return Code == 400 || Code == 413 || Code == 422; }  // it will never take this report
};

// The report as the service takes it: where it is too long, old log lines go first, then half the stack, then the
// message.
std::string Body(crashreport::Report report);

Result<void> Upload(const Context& context, net::Client& client, std::string_view serviceAddress,
                    const crashreport::Report& report);

}  // namespace quillon::crash
