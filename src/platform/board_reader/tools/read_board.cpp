// read_board PICTURE SIZE: prints the position in a photograph, a row a line: 0 empty, 1 black, 2 white. With
// "part" for the size it takes a corner or a side of a board and prints the 19 rows in which that lies.
#include <cstdio>
#include <string_view>

#include "platform/board_reader/board_reader.h"
#include "platform/board_reader/tools/photographs.h"

int main(int count, char** arguments) {
  using namespace board_reader;
  const std::string_view lines = count == 3 ? arguments[2] : "";
  if (lines != "9" && lines != "13" && lines != "19" && lines != "part") {
    std::fputs("Usage: read_board PICTURE SIZE, where SIZE is 9, 13, 19 or part\n", stderr);
    return 1;
  }
  const cv::Mat picture = LoadPicture(arguments[1]);
  if (picture.empty()) {
    std::fprintf(stderr, "%s can't be read as a picture\n", arguments[1]);
    return 1;
  }
  const BoardReader& reader = BoardReader::Trained();
  const auto reading =
      lines == "part" ? reader.ReadPart(picture) : reader.Read(picture, std::atoi(arguments[2]));
  if (!reading) {
    std::fprintf(stderr, "No board of that kind (%s) is to be made out in %s\n", arguments[2], arguments[1]);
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
