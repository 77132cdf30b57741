/*
 * Cuts text that arrives in pieces into lines, cleans them and keeps the newest in memory. Write()
 * holds the mutex and hands each line to add(), which passes it on to copy() while a session log
 * is set. copy() bounds that file by starting it over with the newest lines. The descriptor given
 * to setTee() is written to here but not closed.
 */
#include "crash/log_ring.h"

#include <unistd.h>

#include "base/text.h"
#include "crash/fatal_internal.h"
#include "crash/log_ring_internal.h"
#include "crash/report.h"

namespace quillon::crash {
namespace {

constexpr size_t mostLines = 300, mostLine = 1024, mostPartial = 4096, mostSession = 512 << 10, linesOfNewSession = 100;

size_t writeTo(int file, std::string_view text) {
  const ssize_t count = ::write(file, text.data(), text.size());
  return count > 0 ? size_t(count) : 0;
}

}  // namespace

size_t LogRing::Write(std::string_view bytes) {
  std::lock_guard lock(mutex_);
  std::string whole;
  std::string_view rest = bytes;
  // With "ab" left over, the piece "c\nd" gives the line "abc" and leaves "d". rest is a view of
  // whole, which therefore has to outlive the loop.
  if (!partial_.empty()) rest = whole = std::exchange(partial_, {}).append(bytes);
  if (skipping_) {
    const size_t end = rest.find('\n');
    if (end == rest.npos) return bytes.size();
    rest.remove_prefix(end + 1);
    skipping_ = false;
  }
  for (size_t end; (end = rest.find('\n')) != rest.npos; rest.remove_prefix(end + 1)) add(rest.substr(0, end));
  if (rest.size() > mostPartial) {
    add(rest);
    skipping_ = true;
  } else {
    partial_ = rest;
  }
  return bytes.size();
}

std::vector<std::string> LogRing::Lines(size_t most) const {
  std::lock_guard lock(mutex_);
  return {lines_.end() - ptrdiff_t(std::min(most, lines_.size())), lines_.end()};
}

void LogRing::add(std::string_view line) {
  std::string clean = crashreport::Scrub(text::trimRightOf(line, "\r"));
  if (home_.size() > 2) clean = text::replaceAll(clean, home_, "~");
  // Cut only after the scrubbing, which might not recognise half a secret.
  clean.resize(text::firstBytes(clean, mostLine).size());
  lines_.push_back(std::move(clean));
  if (lines_.size() > mostLines) lines_.pop_front();
  if (tee_ >= 0 && !dying()) copy(lines_.back());
}

void LogRing::copy(const std::string& line) {
  std::string text = fmt::format("{}{}\n", sessionLine, line);
  if (teeSize_ + text.size() > mostSession) {
    // The file is open for appending: after this, writing goes on at its beginning.
    if (::ftruncate(tee_, 0) != 0) {
      tee_ = -1;
      return;
    }
    teeSize_ = 0;
    text = fmt::format("{}\n", sessionHeader);
    // The new line is in lines_ already, so it is written here as the last of these.
    for (size_t i = lines_.size() - std::min(lines_.size(), linesOfNewSession); i < lines_.size(); ++i)
      text += fmt::format("{}{}\n", sessionLine, lines_[i]);
  }
  teeSize_ += writeTo(tee_, text);
}

void LogRing::setTee(int file) {
  std::lock_guard lock(mutex_);
  tee_ = file;
  teeSize_ = file < 0 ? 0 : writeTo(file, fmt::format("{}\n", sessionHeader));
}

}  // namespace quillon::crash
