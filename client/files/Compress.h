// Packs files and folders into zip archives. An archive appears whole or not at all.
#pragma once

#include "client/Common.h"

namespace engine {
class ZipWriter;
}

namespace client {

class Compress {
public:
    // The archive's size in bytes, -1 on failure. Levels go from 0 (stored) to 9.
    static int64_t Zip(const std::string& FileToZip, const std::string& ZipedFile, int level);
    // The folder itself is the archive's first entry, with all below it.
    static bool ZipFileDictory(const std::string& FolderToZip, const std::string& ZipedFile, int level);
    // Throws when there is no such file.
    static bool ZipFile(const std::string& FileToZip, const std::string& ZipedFile, int level);

private:
    static void AddTree(ZipWriter& zip, const std::string& folder, const std::string& parentName);
};

}  // namespace client
