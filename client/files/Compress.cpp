#include "client/files/Compress.h"

#include <ctime>

#include "client/frame/config/CSTRING.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/ZipWriter.h"

namespace client {
namespace {

// Lets `fill` add the entries of a new archive and writes it. On failure, the error is logged and no archive is left
// behind.
template <class Fill>
bool WriteArchive(const std::string& path, int level, Fill fill) {
    try {
        ZipWriter zip(level);
        zip.SetTime(std::time(nullptr));
        fill(zip);
        zip.WriteTo(path);
        return true;
    } catch (const std::exception& e) {
        LogError("zip error:{}", e.what());
        return false;
    }
}

}  // namespace

int64_t Compress::Zip(const std::string& FileToZip, const std::string& ZipedFile, int level) {
    bool isFolder = fs::is_directory(FileToZip);
    if (!isFolder && !fs::exists(FileToZip)) return -1;
    bool done = isFolder ? ZipFileDictory(FileToZip, ZipedFile, level) : ZipFile(FileToZip, ZipedFile, level);
    return done ? static_cast<int64_t>(fs::file_size(ZipedFile)) : -1;
}

bool Compress::ZipFileDictory(const std::string& FolderToZip, const std::string& ZipedFile, int level) {
    if (!fs::is_directory(FolderToZip)) return false;
    return WriteArchive(ZipedFile, level, [&](ZipWriter& zip) { AddTree(zip, FolderToZip, ""); });
}

void Compress::AddTree(ZipWriter& zip, const std::string& folder, const std::string& parentName) {
    std::string name = JoinPath(parentName, fs::path(JoinPath(folder, ".")).parent_path().filename().string());
    zip.AddFolder(name + "/");
    std::vector<fs::directory_entry> entries(fs::directory_iterator(folder), fs::directory_iterator{});
    std::sort(entries.begin(), entries.end());
    for (auto& entry : entries)
        if (!entry.is_directory()) zip.Add(JoinPath(name, entry.path().filename().string()), ReadFile(entry.path()));
    for (auto& entry : entries)
        if (entry.is_directory()) AddTree(zip, entry.path().string(), name);
}

bool Compress::ZipFile(const std::string& FileToZip, const std::string& ZipedFile, int level) {
    if (!fs::exists(FileToZip))
        throw FileNotFound("指定要压缩的文件: " + FileToZip + CSTRING::GET_CN(BuiltInText::IsMissing));
    return WriteArchive(ZipedFile, level,
                        [&](ZipWriter& zip) { zip.Add(fs::path(FileToZip).filename().string(), ReadFile(FileToZip)); });
}

}  // namespace client
