// Packs files and folders into zip archives. Archives are written atomically.
#pragma once

#include "client/Common.h"

namespace engine {
class ZipWriter;
}

namespace client {

class Compress {
public:
    // Returns the archive's size in bytes, or -1 on failure. `level` goes from 0 (no compression) to 9.
    static int64_t Zip(const std::string& FileToZip, const std::string& ZipedFile, int level);
    // Packs a folder with everything below it. The archive's first entry is the folder itself.
    static bool ZipFileDictory(const std::string& FolderToZip, const std::string& ZipedFile, int level);
    // Packs a single file. Throws if the file doesn't exist.
    static bool ZipFile(const std::string& FileToZip, const std::string& ZipedFile, int level);

private:
    static void AddTree(ZipWriter& zip, const std::string& folder, const std::string& parentName);
};

}  // namespace client
