// read_board PICTURE SIZE: prints the position in a photograph, a row a line: 0 empty, 1 black, 2 white.
#include <cstdio>
#include <string_view>

#include "platform/board_reader/board_reader.h"
#include "platform/board_reader/tools/photographs.h"

int main(int count, char** arguments) {
  using namespace board_reader;
  const std::string_view lines = count == 3 ? arguments[2] : "";
  if (lines != "9" && lines != "13" && lines != "19") {
    std::fputs("Usage: read_board PICTURE SIZE, where SIZE is 9, 13 or 19\n", stderr);
    return 1;
  }
  const cv::Mat picture = LoadPicture(arguments[1]);
  if (picture.empty()) {
    std::fprintf(stderr, "%s can't be read as a picture\n", arguments[1]);
    return 1;
  }
  const auto reading = BoardReader::Trained().Read(picture, std::atoi(arguments[2]));
  if (!reading) {
    std::fprintf(stderr, "No whole board of %s lines is to be seen in %s\n", arguments[2], arguments[1]);
    return 1;
  }
  for (int row = 0; row < reading->position.size; ++row) {
    for (int column = 0; column < reading->position.size; ++column) {
      std::putchar('0' + static_cast<int>(reading->position.at(column, row)));
    }
    std::putchar('\n');
  }
  return 0;
}
