#include "engine/files/Removing.h"

namespace engine {

fs::path WithoutLastSlash(const fs::path& path) {
    return path.has_filename() ? path : path.parent_path();
}

std::vector<fs::path> RemovableBelow(const fs::path& folder) {
    const fs::path itself = WithoutLastSlash(folder);
    if (fs::is_symlink(itself)) return {itself};
    std::vector<fs::path> files;
    if (!fs::is_directory(folder)) return files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_symlink() || !entry.is_directory()) files.push_back(entry.path());
    return files;
}

void MakeWayFor(const fs::path& file) {
    fs::path folder = file.parent_path();
    while (folder.has_relative_path() && !fs::exists(fs::symlink_status(folder))) folder = folder.parent_path();
    if (folder.has_relative_path() && !fs::is_directory(folder)) fs::remove(folder);
    const fs::file_type there = fs::symlink_status(file).type();
    if (there == fs::file_type::directory || there == fs::file_type::symlink) fs::remove_all(file);
}

}  // namespace engine
