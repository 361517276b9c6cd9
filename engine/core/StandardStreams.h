// Lets a program keep running if its output can't be written: the disk with its log is full, its terminal has been
// closed, or it was started with closed streams. Such a program calls `OutliveReaders` first and prints errors with
// `PrintError`, since `fmt::print` throws if it can't write.
//
//     int main() {
//         OutliveReaders();
//         ...
//         PrintError("no such scene\n");
#pragma once

#include "engine/Common.h"

namespace engine {

// Ignores SIGPIPE, which would end the program once nothing reads its output any more. Also opens closed standard
// streams: otherwise the next file or connection would get the descriptor of one of them, and output would be written
// into it.
void OutliveReaders();

// Writes to standard error. Text that can't be written is dropped.
void PrintError(std::string_view text);

}  // namespace engine
