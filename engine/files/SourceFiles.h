// Lists the files that somebody has written in a folder, without those that editors and operating systems create:
// ".#chat.lua", "chat.lua~", "._chat.lua".
#pragma once

#include "engine/files/Files.h"

namespace engine {

std::vector<fs::path> SourcesBelow(const fs::path& folder);  // in the order of FilesBelow

}  // namespace engine
