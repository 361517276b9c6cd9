#include "engine/files/SourceFiles.h"

namespace engine {

std::vector<fs::path> SourcesBelow(const fs::path& folder) {
    std::vector<fs::path> files = FilesBelow(folder);
    std::erase_if(files, [&](const fs::path& path) {
        return std::ranges::any_of(path.lexically_relative(folder), [](const fs::path& part) {
            return part.string().starts_with('.') || part.string().ends_with('~');
        });
    });
    return files;
}

}  // namespace engine
