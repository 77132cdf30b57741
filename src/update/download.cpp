#include "update/download.h"

#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <cerrno>

#include "base/digest.h"
#include "base/text.h"

namespace quillon::update {
namespace {

constexpr auto reportEvery = 200ms;

// The digest in its name keeps another release from going on with it.
files::fs::path partPath(const files::fs::path& target, const Asset& asset) {
  return target.string() + "." + asset.SHA256.substr(0, 16) + ".part";
}

std::optional<int64_t> rangeStart(std::string_view header) {
  if (!header.starts_with("bytes ")) return std::nullopt;
  return text::integer(text::cut(header.substr(6), "-").before);
}

Result<std::string> digestOf(int file, int64_t size) {
  Sha256 sum;
  std::string buffer(64 << 10, '\0');
  for (int64_t at = 0; at < size;) {
    const ssize_t count = ::pread(file, buffer.data(), buffer.size(), at);
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) return fail("read: {}", files::systemMessage(count < 0 ? errno : EIO));
    sum.add({buffer.data(), size_t(count)});
    at += count;
  }
  return text::hex(sum.finish());
}

// The file that grows, and what is expected of it.
class Part {
 public:
  static Result<Part> open(const files::fs::path& path, const Asset& asset) {
    Part part(asset, path);
    part.file_ = TRY(files::tryHold(path));
    struct stat facts {};
    if (::fstat(part.file_.get(), &facts) != 0) return fail(files::systemError("open", path, errno));
    part.held_ = part.before_ = facts.st_size;
    if (part.held_ > asset.Size) TRY(part.empty());
    return part;
  }

  int64_t held() const { return held_; }
  Result<void> empty() { return cut(0); }
  // Takes the room for all of it at once: on a full disk nothing is taken, so that the rest of the computer goes on.
  Result<void> reserve() {
    if (::fallocate(file_.get(), FALLOC_FL_KEEP_SIZE, 0, asset_->Size) == 0) return {};
    if (errno != ENOSPC) {  // no disk on which room can be taken ahead
      struct statvfs disk {};
      const auto needed = uint64_t(asset_->Size - held_);
      if (::fstatvfs(file_.get(), &disk) != 0 || disk.f_bavail * disk.f_frsize >= needed) return {};
    }
    release();
    return fail(files::systemError("make room for", path_, ENOSPC));
  }
  // Gives back the room that nothing was written to.
  void release() const { (void)::ftruncate(file_.get(), held_); }

  Result<void> add(std::string_view bytes) {
    if (held_ + int64_t(bytes.size()) > asset_->Size) {
      (void)empty();
      return fail(tooLarge());
    }
    while (!bytes.empty()) {
      const ssize_t written = ::pwrite(file_.get(), bytes.data(), bytes.size(), held_);
      if (written < 0 && errno == EINTR) continue;
      if (written <= 0) {
        const int error = errno;
        if (error == ENOSPC) (void)cut(before_);  // whoever filled the disk needs it
        return fail(files::systemError("write", path_, error));
      }
      held_ += written;
      bytes.remove_prefix(size_t(written));
    }
    return {};
  }
  // What the part holds, once it is whole.
  Result<std::string> digest() const {
    if (::fsync(file_.get()) != 0) return fail(files::systemError("sync", path_, errno));
    return digestOf(file_.get(), held_);
  }
  void close() { file_.close(); }

  static Error tooLarge() { return Error("the download is larger than the manifest says", {ErrOtherFile}); }

 private:
  Part(const Asset& asset, files::fs::path path) : asset_(&asset), path_(std::move(path)) {}
  Result<void> cut(int64_t size) {
    held_ = before_ = size;
    if (::ftruncate(file_.get(), size) != 0) return fail(files::systemError("empty", path_, errno));
    return {};
  }
  const Asset* asset_;
  files::fs::path path_;
  Descriptor file_;
  int64_t held_ = 0, before_ = 0;  // now, and before this attempt
};

// One request for what is missing, or for all of it. What arrived stays, whatever happens. Answers whether the server
// sent anything of the file: it may refuse to go on in the middle.
Result<bool> ask(const Context& context, net::Client& client, const Asset& asset, Part& part, bool goOn,
                 const Progress& progress) {
  net::Request request{.Url = asset.URL, .Timeout = std::chrono::minutes(30)};
  const int64_t begun = part.held();
  if (goOn) request.Headers = {{"Range", fmt::format("bytes={}-", begun)}};

  int status = 0;
  int64_t announced = 0;
  std::optional<Error> failure;
  const auto keep = [&](Result<void> done) {
    if (!done && !failure) failure = done.error();
    return bool(done);
  };
  auto reported = std::chrono::steady_clock::time_point();
  request.OnHead = [&](int code, const std::vector<net::Header>& headers) {
    status = code;
    const net::Response head{.Status = code, .Headers = headers};
    if (code == 206 && (!goOn || rangeStart(head.header("Content-Range")) != begun)) status = -code;
    if (status != 200 && status != 206) return;
    if (status == 200 && !keep(part.empty())) return;
    announced = text::integer(head.header("Content-Length")).value_or(0);
    if (announced > 0) announced += part.held();
    if (announced > asset.Size) failure = Part::tooLarge();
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
  if (status != 200 && status != 206) {
    if (goOn) return false;
    return fail(Error::of(HTTPStatusError{asset.URL.substr(0, asset.URL.find_first_of("?#")), std::abs(status)}));
  }
  if (failure) return fail(*failure);
  if (answer.BodyError) return fail(*answer.BodyError);
  if (part.held() == asset.Size) return true;
  std::vector<Error> causes;
  if (part.held() == announced) causes.push_back(ErrOtherFile);  // nothing broke off: the server has no more
  return fail(Error(fmt::format("download of {} stopped at {} of {} bytes", asset.Name, part.held(), asset.Size),
                    std::move(causes)));
}

// The target, held, when it is the asset: the program ended before it could be installed.
Result<Descriptor> finished(const files::fs::path& target, const Asset& asset) {
  auto file = files::tryHold(target, O_RDONLY);
  if (!file) return file;
  TRY(CheckFile(*file, asset));
  return file;
}

}  // namespace

Result<Descriptor> Download(const Context& context, net::Client& client, const files::fs::path& target,
                            const Asset& asset, const Progress& progress, const std::function<bool()>& isNeeded) {
  TRY(asset.Validate());
  const auto isFree = [&](const Result<Descriptor>& there) { return there || !there.error().is(files::ErrHeld); };
  const files::fs::path path = partPath(target, asset);
  Part part = TRY(Part::open(path, asset));
  // Held, it keeps others from beginning, so that what they have done until now is seen here.
  auto there = finished(target, asset);
  const bool has = there || !isFree(there);
  if (has || !isNeeded()) {
    if (part.held() == 0) (void)files::remove(path);
    return has ? std::move(there) : fail(ErrNotNeeded);
  }
  RemoveDownloads(target, path);
  const auto load = [&]() -> Result<void> {
    TRY(part.reserve());
    if (part.held() == asset.Size) return {};
    if (part.held() > 0 && TRY(ask(context, client, asset, part, true, progress))) return {};
    TRY(ask(context, client, asset, part, false, progress));
    return {};
  };
  if (const auto loaded = load(); !loaded) {
    part.release();
    return fail(loaded.error());
  }
  if (const std::string found = TRY(part.digest()); found != asset.SHA256) {
    TRY(files::remove(path));
    return fail(Error(fmt::format("{}: SHA-256 mismatch (got {}, the manifest says {}); the download was discarded",
                                  asset.Name, found, asset.SHA256),
                      {ErrOtherFile}));
  }
  // Another copy may have got its own one ready meanwhile.
  if (const auto there = files::tryHold(target, O_RDONLY); !isFree(there)) return fail(there.error());
  TRY(files::rename(path, target));
  part.close();  // nobody can start a program that is open for writing
  return files::tryHold(target, O_RDONLY);
}

Result<void> CheckFile(const files::fs::path& path, const Asset& asset) {
  const Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
  if (!file) return fail(files::systemError("open", path, errno));
  return CheckFile(file, asset);
}

Result<void> CheckFile(const Descriptor& file, const Asset& asset) {
  struct stat facts {};
  const bool whole = ::fstat(file.get(), &facts) == 0 && facts.st_size == asset.Size &&
                     TRY(digestOf(file.get(), asset.Size)) == asset.SHA256;
  if (!whole) return fail("{} changed since it was downloaded and checked", asset.Name);
  return {};
}

void RemoveDownloads(const files::fs::path& target, const files::fs::path& kept) {
  std::error_code ignored;
  const std::string name = target.filename();
  for (const auto& entry : files::fs::directory_iterator(target.parent_path(), ignored)) {
    const std::string other = entry.path().filename();
    if (other != name && !(other.starts_with(name + ".") && other.ends_with(".part"))) continue;
    if (entry.path() == kept || entry.is_directory(ignored)) continue;
    if (files::tryHold(entry.path(), O_RDONLY)) (void)files::remove(entry.path());
  }
}

}  // namespace quillon::update
