// The program in a process of its own: calls one method as the page does, and quits. Without a method it runs the
// pipeline once.
//   road_program METHOD ARGUMENT…    each as JSON
#include <csignal>

#include "base/text.h"
#include "program.h"

int main(int count, char** words) {
  std::signal(SIGPIPE, SIG_IGN);
  quillon::road::Program program;
  const std::vector<std::string> arguments(words + std::min(count, 2), words + count);
  const auto done =
      program.CallPlain(count > 1 ? words[1] : "RunPipeline", "[" + quillon::text::join(arguments, ",") + "]");
  return done ? 0 : 1;
}
