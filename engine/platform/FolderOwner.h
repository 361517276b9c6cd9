// A program that runs as root leaves files that the owner of its data folder can't change. Later starts by the owner
// could then store neither updates nor settings. So a program that is started as root continues as the folder's owner.
// Files that belong to root already stay so: `sudo chown -R USER FOLDER` gives them back.
//
//     RunAsOwnerOf(Platform::persistentData);    // call it after opening the display, which may require root
#pragma once

#include "engine/Common.h"

namespace engine {

// If the process runs as root, makes it continue as the user who owns the folder, for good. If the folder doesn't exist
// yet, its nearest existing parent counts. Throws if the user can't be changed.
//
// `output` is a second folder in which the program will write. Before the change of user, it is created if it is missing,
// and given to that user if it is empty.
void RunAsOwnerOf(const std::filesystem::path& folder, const std::filesystem::path& output = {});

}  // namespace engine
