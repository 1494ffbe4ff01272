#pragma once

#include <cstdint>

// The picture of a GIF file through a plain C interface.
extern "C" {
// Gives its pixels, red, green, blue and alpha, row by row from the top; null, with sizes of 0, when there is
// no picture. They are independent of the file's bytes and stay until CloseGif.
void* OpenGif(const void* pData, int32_t len, int32_t* width, int32_t* height);
void CloseGif(void* pGif);  // also of null
}
