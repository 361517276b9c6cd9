// Nobody may take what a program prints: its log's disk is full, its terminal has been closed, or it was started with closed
// streams. A program that is to go on then calls `OutliveReaders` first, and prints errors with `PrintError`:
// `fmt::print` throws.
//
//     int main() {
//         OutliveReaders();
//         ...
//         PrintError("no such scene\n");
#pragma once

#include "engine/Common.h"

namespace engine {

// Ignores the signal that ends a program when the reader of a pipe has gone, and opens the standard streams that are closed:
// otherwise the next file or connection would get the number of one, and be written into.
void OutliveReaders();

// Drops what can't be written.
void PrintError(std::string_view text);

}  // namespace engine
