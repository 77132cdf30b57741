// The program in a process of its own: starts, runs the pipeline once, and quits.
#include <csignal>

#include "program.h"

int main() {
  std::signal(SIGPIPE, SIG_IGN);
  quillon::road::Program program;
  return program.Run() ? 0 : 1;
}
