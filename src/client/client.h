#pragma once

#include <functional>

// Runs the client until its window closes; gives the process's exit code. `started` is called once, when the
// first view is on its way: the end-to-end tests take hold of the client there.
int RunClient(int argc, char** argv, const std::function<void()>& started = {});
