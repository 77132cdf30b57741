#include "update/download.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

#include "base/digest.h"
#include "base/process.h"
#include "base/text.h"

namespace quillon::update {
namespace {

constexpr auto reportEvery = 200ms;

// The digest in its name keeps another release from going on with it.
files::fs::path partPath(const files::fs::path& target, const Asset& asset) {
  return target.string() + "." + asset.SHA256.substr(0, 16) + ".part";
}

void removeOtherParts(const files::fs::path& target, const files::fs::path& current) {
  std::error_code ignored;
  const std::string start = target.filename().string() + ".";
  for (const auto& entry : files::fs::directory_iterator(target.parent_path(), ignored)) {
    const std::string name = entry.path().filename().string();
    if (name.starts_with(start) && name.ends_with(".part") && entry.path() != current && !entry.is_directory(ignored))
      files::fs::remove(entry.path(), ignored);
  }
}

std::optional<int64_t> rangeStart(std::string_view header) {
  if (!header.starts_with("bytes ")) return std::nullopt;
  return text::integer(text::cut(header.substr(6), "-").before);
}

// The file that grows, and what is expected of it.
class Part {
 public:
  static Result<Part> open(const files::fs::path& path, const Asset& asset) {
    Part part(asset, path);
    part.file_ = Descriptor(::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600));
    struct stat facts {};
    if (!part.file_ || ::fstat(part.file_.get(), &facts) != 0) return fail(files::systemError("open", path, errno));
    part.held_ = facts.st_size;
    if (part.held_ > asset.Size) TRY(part.empty());
    return part;
  }

  int64_t held() const { return held_; }
  Result<void> empty() {
    held_ = 0;
    if (::ftruncate(file_.get(), 0) != 0) return fail(files::systemError("empty", path_, errno));
    return {};
  }
  // Takes the room for all of it at once: on a full disk nothing is taken, so that the rest of the computer goes on.
  Result<void> reserve() {
    if (::fallocate(file_.get(), FALLOC_FL_KEEP_SIZE, 0, asset_->Size) == 0 || errno != ENOSPC) return {};
    (void)::ftruncate(file_.get(), held_);
    return fail(files::systemError("make room for", path_, ENOSPC));
  }
  Result<void> add(std::string_view bytes) {
    if (held_ + int64_t(bytes.size()) > asset_->Size) return fail("the download is larger than the manifest says");
    while (!bytes.empty()) {
      const ssize_t written = ::pwrite(file_.get(), bytes.data(), bytes.size(), held_);
      if (written < 0 && errno == EINTR) continue;
      if (written <= 0) return fail(files::systemError("write", path_, errno));
      held_ += written;
      bytes.remove_prefix(size_t(written));
    }
    return {};
  }
  // What the part holds, once it is whole.
  Result<std::string> digest() const {
    if (::fsync(file_.get()) != 0) return fail(files::systemError("sync", path_, errno));
    Sha256 sum;
    std::string buffer(64 << 10, '\0');
    for (int64_t at = 0; at < held_;) {
      const ssize_t count = ::pread(file_.get(), buffer.data(), buffer.size(), at);
      if (count <= 0) return fail(files::systemError("read", path_, count < 0 ? errno : EIO));
      sum.add({buffer.data(), size_t(count)});
      at += count;
    }
    return text::hex(sum.finish());
  }

 private:
  Part(const Asset& asset, files::fs::path path) : asset_(&asset), path_(std::move(path)) {}
  const Asset* asset_;
  files::fs::path path_;
  Descriptor file_;
  int64_t held_ = 0;
};

// Asks for what is missing. What arrived stays, whatever happens.
Result<void> receive(const Context& context, net::Client& client, const Asset& asset, Part& part,
                     const Progress& progress) {
  net::Request request{.Url = asset.URL, .Timeout = std::chrono::minutes(30)};
  const int64_t begun = part.held();
  if (begun > 0) request.Headers = {{"Range", fmt::format("bytes={}-", begun)}};

  int status = 0;
  std::optional<Error> failure;
  const auto keep = [&](Result<void> done) {
    if (!done && !failure) failure = done.error();
    return bool(done);
  };
  auto reported = std::chrono::steady_clock::time_point();
  request.OnHead = [&](int code, const std::vector<net::Header>& headers) {
    status = code;
    const net::Response head{.Status = code, .Headers = headers};
    if (code == 206 && (begun == 0 || rangeStart(head.header("Content-Range")) != begun)) status = -code;
    if (status != 200 && status != 206) return;
    if (status == 200 && !keep(part.empty())) return;
    const int64_t length = text::integer(head.header("Content-Length")).value_or(0);
    if (length > 0 && part.held() + length > asset.Size)
      failure = errorf("the download is larger than the manifest says");
  };
  request.OnBody = [&](std::string_view bytes) {
    if (status != 200 && status != 206) return false;
    if (failure || !keep(part.add(bytes))) return false;
    const auto now = std::chrono::steady_clock::now();
    if (progress && (now - reported > reportEvery || part.held() == asset.Size)) {
      reported = now;
      progress(part.held(), asset.Size);
    }
    return true;
  };
  const auto answer = TRY(Get(context, client, std::move(request)));
  const std::string shown = asset.URL.substr(0, asset.URL.find_first_of("?#"));
  if (status == 416) {
    TRY(part.empty());
    return fail("GET {}: the server refused to resume; try again", shown);
  }
  if (status != 200 && status != 206) return fail(Error::of(HTTPStatusError{shown, std::abs(status)}));
  if (failure) return fail(*failure);
  if (answer.BodyError) return fail(*answer.BodyError);
  return {};
}

}  // namespace

Result<void> Download(const Context& context, net::Client& client, const files::fs::path& target, const Asset& asset,
                      const Progress& progress) {
  TRY(asset.Validate());
  if (CheckFile(target, asset)) return {};  // the program ended before it could be installed
  const files::fs::path path = partPath(target, asset);
  removeOtherParts(target, path);
  Part part = TRY(Part::open(path, asset));
  TRY(part.reserve());
  if (part.held() < asset.Size) TRY(receive(context, client, asset, part, progress));
  if (part.held() < asset.Size)
    return fail("download of {} stopped at {} of {} bytes", asset.Name, part.held(), asset.Size);
  if (const std::string found = TRY(part.digest()); found != asset.SHA256) {
    TRY(files::remove(path));
    return fail("{}: SHA-256 mismatch (got {}, the manifest says {}); the download was discarded", asset.Name, found,
                asset.SHA256);
  }
  return files::rename(path, target);
}

Result<void> CheckFile(const files::fs::path& path, const Asset& asset) {
  const Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
  if (!file) return fail(files::systemError("open", path, errno));
  Sha256 sum;
  std::string buffer(64 << 10, '\0');
  int64_t size = 0;
  while (size <= asset.Size) {
    const ssize_t count = ::read(file.get(), buffer.data(), buffer.size());
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return fail(files::systemError("read", path, errno));
    if (count == 0) break;
    sum.add({buffer.data(), size_t(count)});
    size += count;
  }
  if (size != asset.Size || text::hex(sum.finish()) != asset.SHA256)
    return fail("{} changed since it was downloaded and checked", asset.Name);
  return {};
}

}  // namespace quillon::update
