// Boards, titles, the profile copy and feedback.
#include "api/client_internal.h"
#include "base/url.h"

namespace quillon::api {
namespace {

constexpr Duration boardLimit = 15s, profileLimit = 30s;

struct DeviceBody {
  std::string DeviceName;
  static void fields(auto& self, auto&& field) { field("deviceName", self.DeviceName); }
};

// A refusal that means "the copy was deleted", with when and by whom; any other error unchanged.
Error asDeleted(const Error& error) {
  const auto* refusal = error.as<tasks::Error>();
  if (!refusal || refusal->Code != "profile_deleted") return error;
  const tasks::ProfileSnapshot current =
      json::read<tasks::ProfileConflict>(refusal->Body).value_or(tasks::ProfileConflict()).Current;
  return Error::of(
      ProfileDeletedError{.Version = current.Version, .DeletedAt = current.UpdatedAt, .Device = current.DeviceName});
}

}  // namespace

Result<tasks::BoardReportsResponse> Client::ReportBoards(const Context& context,
                                                         const std::vector<tasks::BoardReport>& boards) {
  return ask<tasks::BoardReportsResponse>(context, {.Path = "/v1/boards/reports",
                                                    .Limit = boardLimit,
                                                    .Body = json::write(tasks::BoardReportsRequest{.Boards = boards})});
}

Result<tasks::PicksResponse> Client::BoardPicks(const Context& context, const tasks::PicksRequest& request) {
  return ask<tasks::PicksResponse>(context,
                                   {.Path = "/v1/boards/picks", .Limit = boardLimit, .Body = json::write(request)});
}

Result<tasks::ClassifyTitlesResponse> Client::ClassifyTitles(const Context& context,
                                                             const std::vector<std::string>& titles) {
  return ask<tasks::ClassifyTitlesResponse>(context,
                                            {.Path = "/v1/titles/classify",
                                             .Limit = boardLimit,
                                             .Body = json::write(tasks::ClassifyTitlesRequest{.Titles = titles})});
}

Result<tasks::BoardSearchResponse> Client::SearchBoards(const Context& context, std::string_view query) {
  return ask<tasks::BoardSearchResponse>(
      context, {.Method = "GET", .Path = "/v1/boards/search?q=" + queryEscaped(query), .Limit = boardLimit});
}

Result<tasks::ProfileSnapshot> Client::GetProfile(const Context& context) {
  auto copy = ask<tasks::ProfileSnapshot>(context, {.Method = "GET", .Path = "/v1/profile", .Limit = profileLimit});
  if (copy) return copy;
  const auto* refusal = copy.error().as<tasks::Error>();
  if (refusal && refusal->Code == "no_profile") return fail(ErrNoSyncedProfile);
  return fail(asDeleted(copy.error()));
}

Result<tasks::ProfileSnapshot> Client::PutProfile(const Context& context, int64_t baseVersion, json::Raw snapshot,
                                                  std::string_view deviceName, bool replaceDeleted) {
  const tasks::PutProfileRequest request{
      .Snapshot = std::move(snapshot), .DeviceName = std::string(deviceName), .ReplaceDeleted = replaceDeleted};
  Call call{.Method = "PUT", .Path = "/v1/profile", .Limit = profileLimit, .Body = json::write(request)};
  call.Headers.push_back({"If-Match", fmt::format("\"{}\"", baseVersion)});
  auto copy = ask<tasks::ProfileSnapshot>(context, call);
  if (copy) return copy;
  if (const auto* refusal = copy.error().as<tasks::Error>(); refusal && refusal->Status == 409) {
    auto conflict = json::read<tasks::ProfileConflict>(refusal->Body);
    if (conflict && conflict->Code == "version_conflict")
      return fail(Error::of(ProfileConflictError{.Current = std::move(conflict->Current)}));
  }
  return fail(asDeleted(copy.error()));
}

Result<void> Client::DeleteProfile(const Context& context, std::string_view deviceName) {
  TRY(send(context, {.Method = "DELETE",
                     .Path = "/v1/profile",
                     .Limit = profileLimit,
                     .Body = json::write(DeviceBody{std::string(deviceName)})}));
  return {};
}

Result<tasks::FeedbackReceipt> Client::SendFeedback(const Context& context, const tasks::FeedbackRequest& request) {
  return ask<tasks::FeedbackReceipt>(context,
                                     {.Path = "/v1/feedback", .Limit = profileLimit, .Body = json::write(request)});
}

}  // namespace quillon::api
