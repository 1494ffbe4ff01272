#pragma once

#include <cstdint>

// The recognition library's C interface: it follows a game on a board of 19 lines on a thread of its own.
// Call it from one thread. Texts are UTF-8; nothing that is passed is needed after the call.
namespace board_reader {
extern "C" {

// Events come on the library's thread, or from inside StartDetect when that refuses. After StopDetect has
// returned, none comes.
void SetBridge(void (*callback)(int32_t eventID, int32_t code, const char* message));
// The last frame before a failure is kept there, for whoever wants to know why. 0 when the folder can't be
// made.
int32_t SetSavedFolder(const char* savedFolder);
// x and y of the corner crossings, clockwise from point (0, 0), each 0 to 1 of the frame. They count from the
// next start: while it runs, the library keeps track of the board itself.
void ApplyChessBoardVertex(const double* vertices, int32_t length);
// Only pixel format 3 (red, green, blue, alpha) is taken. Nobody is telephoned, so the numbers go unused.
void StartDetect(int32_t pixelFormat, int32_t frameWidth, int32_t frameHeight, const char** phoneNumberArray,
                 int32_t phoneNumberArrayLength, const char* message, const char* history);
// Never waits for the reader: a frame that it hasn't taken yet is replaced.
void TickImgFrame(const uint8_t* frameData, int32_t frameDataLength);
void StopDetect();
void UnInitSDK();
// Nine numbers, row by row, that map a pixel of the straightened board back to the picture. 0 for corners
// that make no convex quadrilateral.
int32_t CalcInvPerspectiveMatrix(double targetImgWidth, double targetImgHeight, const double* imgPosArray,
                                 int32_t imgPosLen, double* outMatrixArray);
}
}  // namespace board_reader
