// Removing files without reaching behind links: a link goes, what it leads to stays.
//
//     for (const fs::path& file : RemovableBelow(folder)) fs::remove(file);
//     MakeWayFor(bundle);                              // now it can be written, whatever stood there
#pragma once

#include "engine/files/Files.h"

namespace engine {

// All files below a folder. A link counts as one of them, also where it leads to a folder, and so does a linked
// `folder` itself. A missing folder has none.
std::vector<fs::path> RemovableBelow(const fs::path& folder);

// Removes what keeps a file from being written at its place: a folder of its name with all that is in it, a link, or
// something that is no folder where its folder belongs. Only for files that can be had again.
void MakeWayFor(const fs::path& file);

// A path that names a link itself: "link/" would be the folder that it leads to.
fs::path WithoutLastSlash(const fs::path& path);

}  // namespace engine
