#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>

#include <cerrno>

#include "base/digest.h"
#include "base/log.h"
#include "base/process.h"
#include "base/task.h"
#include "base/text.h"
#include "base/url.h"
#include "browser/download_internal.h"

#ifndef QUILLON_CHROMIUM_VERSION
#define QUILLON_CHROMIUM_VERSION ""
#define QUILLON_CHROMIUM_ADDRESS ""
#define QUILLON_CHROMIUM_SHA256 ""
#endif

namespace quillon::browser {
namespace fs = std::filesystem;
namespace {

constexpr std::string_view Program = "chrome-linux64/chrome";
constexpr size_t DownloadLimit = size_t(1) << 30;

Result<void> writeAll(const Descriptor& file, const fs::path& path, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t count = ::write(file.get(), bytes.data(), bytes.size());
    if (count >= 0)
      bytes.remove_prefix(size_t(count));
    else if (errno != EINTR)
      return fail(files::systemError("write", path, errno));
  }
  return {};
}

Result<void> fetch(const Context& context, net::Client& client, const Build& build, const fs::path& path) {
  const Descriptor file(::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600));
  if (!file) return fail(files::systemError("create", path, errno));
  Sha256 digest;
  size_t size = 0;
  Result<void> written;
  const auto response = TRY(client.Send(
      context, {.Url = build.Address, .Redirects = 3, .HeadTimeout = 60s, .OnBody = [&](std::string_view piece) {
                  digest.add(piece);
                  size += piece.size();
                  written = writeAll(file, path, piece);
                  return written && size <= DownloadLimit;
                }}));
  TRY(std::move(written));
  if (response.BodyError) return fail(*response.BodyError);
  if (response.Status != 200) return fail("download of Chromium {}: status {}", build.Version, response.Status);
  if (!text::equalFold(text::hex(digest.finish()), build.Digest))
    return fail("download of Chromium {}: the digest doesn't match", build.Version);
  return {};
}

Result<void> unpack(const Context& context, const fs::path& archive, const fs::path& folder) {
  int code = 0;
  zip_t* zip = zip_open(archive.c_str(), ZIP_RDONLY, &code);
  if (!zip) return fail("open {}: not a ZIP archive", archive.string());
  const Finally closed([&] { zip_discard(zip); });
  const zip_int64_t count = zip_get_num_entries(zip, 0);
  std::string buffer(1 << 20, '\0');
  for (zip_int64_t i = 0; i < count; ++i) {
    TRY(context.check());
    const char* entry = zip_get_name(zip, zip_uint64_t(i), 0);
    const fs::path name = entry ? entry : "";
    for (const auto& part : name)
      if (name.is_absolute() || part == "..") return fail("the archive holds the path {}", text::quoted(name.string()));
    const fs::path target = folder / name;
    if (name.empty() || name.string().ends_with('/')) {
      TRY(files::makeFolders(target));
      continue;
    }
    TRY(files::makeFolders(target.parent_path()));
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(zip, zip_uint64_t(i), 0, &system, &attributes);
    const mode_t mode = system == ZIP_OPSYS_UNIX ? attributes >> 16 : 0;
    if (S_ISLNK(mode)) return fail("the archive holds a link: {}", text::quoted(name.string()));
    const Descriptor file(::open(target.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode & 0111 ? 0700 : 0600));
    if (!file) return fail(files::systemError("create", target, errno));
    zip_file_t* source = zip_fopen_index(zip, zip_uint64_t(i), 0);
    if (!source) return fail("read {}: {}", archive.string(), zip_strerror(zip));
    const Finally sourceClosed([&] { zip_fclose(source); });
    zip_int64_t got;
    while ((got = zip_fread(source, buffer.data(), buffer.size())) > 0)
      TRY(writeAll(file, target, std::string_view(buffer).substr(0, size_t(got))));
    if (got < 0) return fail("read {}: {} is damaged", archive.string(), name.string());
  }
  return {};
}

}  // namespace

const Build& ownBuild() {
  static const Build build{QUILLON_CHROMIUM_VERSION, QUILLON_CHROMIUM_ADDRESS, QUILLON_CHROMIUM_SHA256};
  return build;
}

Result<fs::path> installBuild(const Context& context, net::Client& client, const Build& build, const fs::path& folder) {
  const auto address = TRY(Url::parse(build.Address));
  if (address.Scheme != "https") return fail("Chromium is only fetched over https");
  // The folder gets its final name only when everything is in it. So a folder with that name is always complete.
  const fs::path place = folder / (build.Version + "-" + text::lower(build.Digest).substr(0, 12));
  if (files::isRegular(place / Program)) return place / Program;
  TRY(files::makeFolders(folder));
  log::info("fetching Chromium {}", build.Version);
  const fs::path work = folder / ("new-" + randomHex(6));
  const Finally cleaned([&] { (void)files::removeAll(work); });
  TRY(files::makeFolders(work));
  TRY(fetch(context, client, build, work / "archive.zip"));
  TRY(unpack(context, work / "archive.zip", work / "files"));
  if (!files::isRegular(work / "files" / Program))
    return fail("the archive of Chromium {} holds no browser", build.Version);
  (void)files::removeAll(place);
  TRY(files::rename(work / "files", place));
  return place / Program;
}

}  // namespace quillon::browser
