/*
 * Hands the command line to RunClient and returns its exit code.
 */
#include "client/client.h"

int main(int argc, char** argv) {
  return RunClient(argc, argv);
}
