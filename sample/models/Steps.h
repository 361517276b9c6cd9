// Writes the kinds of ground that feet step on, for footprints and step sounds.
//
//     WriteSteps(folder / "Steps.data.json", 160, [](float x, float z) { return IsPath(x, z) ? Path : Grass; });
#pragma once

#include "engine/files/Files.h"

namespace sample {

enum class Underfoot : uint8_t { Nothing, Grass, Path, Wood };

// Writes the kind of ground for each square metre of a map with `side` metres on each side. `at` is called with the
// middle of each square and returns the kind.
void WriteSteps(const engine::fs::path& path, int side, Underfoot (*at)(float x, float z));

}  // namespace sample
