#pragma once
// The sink of the program's log: each line goes to an inner sink (standard error) and into the ring for crash reports.
// A fatal line also becomes a crash report.
//
// The window logs a message of its page that it can't carry out as "process message error: MESSAGE -> ERROR". The
// message holds the call's arguments, passwords among them: no log gets such a line but in its cleaned form.
#include <memory>
#include <string>
#include <string_view>

#include "base/log.h"
#include "crash/log_ring.h"

namespace quillon::crash {

// log::setSink(LogTee(ring));
log::Sink LogTee(std::shared_ptr<LogRing> ring, log::Sink inner = log::toStandardError);

// "process message error: call SignInWithPassword -> the reason"; other lines as they are.
std::string CleanedLine(std::string_view line);

}  // namespace quillon::crash
