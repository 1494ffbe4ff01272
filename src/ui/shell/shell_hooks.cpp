/*
 * Holds the one ShellHooks object, built on the first call.
 */
#include "ui/shell/shell_hooks.h"

ShellHooks& ShellHooks::Inst() {
  static ShellHooks hooks;
  return hooks;
}
