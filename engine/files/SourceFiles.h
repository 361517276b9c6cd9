// The files that somebody has written in a folder, without what editors and systems leave beside them: ".#chat.lua",
// "chat.lua~", "._chat.lua".
#pragma once

#include "engine/files/Files.h"

namespace engine {

std::vector<fs::path> SourcesBelow(const fs::path& folder);  // in the order of FilesBelow

}  // namespace engine
