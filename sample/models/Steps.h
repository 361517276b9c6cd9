// What one walks on, for marks and sounds of feet.
//
//     WriteSteps(folder / "Steps.data.json", 160, [](float x, float z) { return IsPath(x, z) ? Path : Grass; });
#pragma once

#include "engine/files/Files.h"

namespace sample {

enum class Underfoot : uint8_t { Nothing, Grass, Path, Wood };

// For each square metre of a map with so many on each side, asked in its middle.
void WriteSteps(const engine::fs::path& path, int side, Underfoot (*at)(float x, float z));

}  // namespace sample
