// Removes files without following links: a link is removed, but not what it leads to.
//
//     for (const fs::path& file : RemovableBelow(folder)) fs::remove(file);
//     MakeWayFor(bundle);                              // now it can be written, whatever was in its place
#pragma once

#include "engine/files/Files.h"

namespace engine {

// Returns all files below a folder. A link counts as a file, even if it leads to a folder; this also applies to
// `folder` itself. Empty if the folder doesn't exist.
std::vector<fs::path> RemovableBelow(const fs::path& folder);

// Removes whatever keeps a file from being written: a folder of the same name with all its content, a link, or a file
// where the file's own folder should be. Only for files that can be restored, such as downloads.
void MakeWayFor(const fs::path& file);

// Returns the path without a trailing slash, so that it names a link itself: "link/" is the folder that the link leads
// to.
fs::path WithoutLastSlash(const fs::path& path);

}  // namespace engine
