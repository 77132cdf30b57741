/*
 * Turns a report into JSON of limited size and posts it to the service. The body is serialized
 * anew after each cut, since only the written form shows whether it fits; the report comes in by
 * value, so the caller's stays whole. Any status outside 200 to 299 becomes an UploadError.
 */
#include "crash/upload.h"

#include "base/text.h"

namespace quillon::crash {
namespace {

constexpr size_t mostBody = 256 << 10, shortStack = 1024, mostAnswer = 4096;

struct Answer {
  std::string Error;
  static void fields(auto& self, auto&& field) { field("error", self.Error); }
};

}  // namespace

std::string UploadError::text() const {
  return Msg.empty() ? fmt::format("crash upload: HTTP {}", Code) : fmt::format("crash upload: HTTP {}: {}", Code, Msg);
}

std::string Body(crashreport::Report report) {
  std::string body;
  while ((body = json::write(report)).size() > mostBody) {
    if (const size_t count = report.Logs.size(); count > 0) {
      const size_t dropped = count - (count / 2 + 1) == 1 ? count : count / 2 + 1;
      report.Logs.erase(report.Logs.begin(), report.Logs.begin() + ptrdiff_t(dropped));
    } else if (report.Stack.size() > shortStack) {
      report.Stack.resize(report.Stack.size() / 2);
    } else if (!report.Message.empty()) {
      // Whole characters: half of a single one would be repaired into one of the same length, for ever.
      report.Message.resize(text::firstBytes(report.Message, report.Message.size() / 2).size());
    } else {
      break;
    }
    report.Truncate();
  }
  return body;
}

Result<void> Upload(const Context& context, net::Client& client, std::string_view serviceAddress,
                    const crashreport::Report& report) {
  net::Request request;
  request.Method = "POST";
  request.Url = std::string(text::trimRightOf(serviceAddress, "/")) + "/v1/crash";
  request.Headers = {{"Content-Type", "application/json"}};
  request.Body = Body(report);
  request.BodyLimit = mostAnswer;
  const net::Response response = TRY(client.Send(context, request));
  if (response.Status >= 200 && response.Status <= 299) return {};
  // An answer that isn't the expected JSON leaves the message empty, and the status speaks alone.
  return fail(Error::of(UploadError{response.Status, json::read<Answer>(response.Body).value_or(Answer()).Error}));
}

}  // namespace quillon::crash
