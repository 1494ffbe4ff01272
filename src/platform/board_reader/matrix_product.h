#pragma once

namespace board_reader {

// The left factor of a product. Two strides, so that a transposed matrix needs no copy.
struct StridedMatrix {
  const float* data;
  int row_stride;
  int column_stride;
};

// result (rows × columns) += left (rows × depth) · right (depth × columns); `columns` is a multiple of 16.
// Nearly all the reader's time is spent here, so it uses the widest vectors that the processor has.
void AddProduct(StridedMatrix left, const float* right, float* result, int rows, int depth, int columns);

}  // namespace board_reader
