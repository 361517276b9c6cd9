// A program that is started as root would leave files that the folder's owner can't change: from then on no update and no
// setting could be stored there. So it goes on as the owner.
//
//     RunAsOwnerOf(Platform::persistentData);    // after the display was opened, which may be allowed to root alone
#pragma once

#include "engine/Common.h"

namespace engine {

// Does nothing unless the process is root's and the folder, or the nearest one above it that exists, is somebody else's.
// Throws if the change fails.
void RunAsOwnerOf(const std::filesystem::path& folder);

}  // namespace engine
