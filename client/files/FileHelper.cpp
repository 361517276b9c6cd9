/*
 * Helpers for creating, writing, listing, copying and deleting files and folders, for decoding
 * bytes, and for checking bundle names. Decoding is left to `GamePath::fileProcessor`, apart from
 * the plain XOR functions, so that object must be set before those calls. Failures are reported in
 * different ways: some functions throw, some log, and some return nullopt, so check the one at
 * hand before relying on it.
 */
#include "client/files/FileHelper.h"

#include "client/files/FileProcessor.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Removing.h"

namespace client {
namespace {

bool Contains(const FileHelper::Names& names, const std::string& name) {
    return std::find(names.begin(), names.end(), name) != names.end();
}

std::vector<fs::directory_entry> Sorted(const std::string& folder) {
    std::vector<fs::directory_entry> entries(fs::directory_iterator(folder), fs::directory_iterator{});
    // The order of a directory iterator is unspecified; sorting makes listings and copies
    // repeatable.
    std::sort(entries.begin(), entries.end());
    return entries;
}

// Returns the files below a folder whose extension passes the filter `wanted`. A folder's own files come before those
// of its subfolders.
template <class Wanted>
FileHelper::Names FilesWhere(const std::string& folder, Wanted wanted) {
    FileHelper::Names names;
    for (const fs::path& path : FilesBelow(folder))
        if (wanted(FileHelper::GetExName(path.string()))) names.push_back(path.string());
    return names;
}

}  // namespace

void FileHelper::CreateDirectory(const std::string& path) {
    fs::create_directories(path);
}

// Accepts both kinds of slash: "a\b\c.txt" creates "a/b". A bare name or a file directly below "/"
// creates nothing.
void FileHelper::CreateDirectoryFromFile(std::string path) {
    std::replace(path.begin(), path.end(), '\\', '/');
    if (size_t cut = path.rfind('/'); cut != path.npos && cut > 0) CreateDirectory(path.substr(0, cut));
}

void FileHelper::CreateDirectoryFromFileName(const std::string& filePath) {
    fs::path folder = fs::path(filePath).parent_path();
    if (!folder.empty()) CreateDirectoryFromDirectoryName(folder.string());
}

bool FileHelper::CheckFileSavePath(const std::string& path) {
    CreateDirectoryFromFileName(path);
    return true;
}

bool FileHelper::CreateDirectory_Internal(const std::string& path) {
    std::error_code ignored;
    fs::create_directories(path, ignored);
    // The outcome is judged by whether the folder exists now, so one that was there before counts
    // as success.
    return IsDirectoryExists(path);
}

// Unlike `SaveBytes`, this doesn't create the folder. The last line gets a line break too, and an
// empty list writes an empty file.
void FileHelper::WriteAllLines(const std::string& path, const Names& lines) {
    fs::path folder = fs::path(path).parent_path();
    if (!folder.empty() && !fs::is_directory(folder)) throw FileNotFound(fmt::format("no folder for \"{}\"", path));
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    WriteAtomically(path, text);
}

// `CreateNew` requires that the file is absent, `Open` and `Truncate` that it exists. The parent
// folder is created first, even if the mode then leads to an exception.
void FileHelper::SaveBytes(const std::string& path, FileMode fileMode, ByteView bytes) {
    CheckFileSavePath(path);
    bool exists = IsFileExists(path);
    if (fileMode == FileMode::CreateNew && exists) throw FileError(fmt::format("\"{}\" exists already", path));
    if ((fileMode == FileMode::Open || fileMode == FileMode::Truncate) && !exists)
        throw FileNotFound(fmt::format("no \"{}\" to write to", path));
    if (fileMode == FileMode::Append) return AppendToFile(path, bytes);
    bool keepsRest = fileMode == FileMode::Open || fileMode == FileMode::OpenOrCreate;
    if (!keepsRest || !exists) return WriteAtomically(path, bytes);
    // Overwrites the beginning of the file and keeps the bytes behind it.
    Bytes content = ReadFile(path);
    // Writing 4 bytes over a file of 10 keeps the last 6; writing 12 makes the file grow to 12.
    if (content.size() < bytes.size()) content.resize(bytes.size());
    std::copy(bytes.begin(), bytes.end(), content.begin());
    WriteAtomically(path, content);
}

// A missing file gives the same empty text as an empty one; `reportError` only decides whether it
// is logged.
std::string FileHelper::ReadFileText(const std::string& path, bool reportError) {
    if (IsFileExists(path)) return ReadTextFile(path);
    if (reportError) LogError("unable to load file {}", path);
    return "";
}

void FileHelper::CopyFile(const std::string& path, const std::string& tarPath) {
    // A missing source is only logged, so `CopyDirectory` goes on if a file vanishes after the
    // listing.
    if (!IsFileExists(path)) return LogError("{} copy failed, check the file is exit?", path);
    CheckFileSavePath(tarPath);
    fs::copy_file(path, tarPath, fs::copy_options::overwrite_existing);
}

void FileHelper::DelFolder(const std::string& path) {
    fs::remove_all(WithoutLastSlash(path));
}

// `ignoreFile` holds bare file names, not paths, so "a.txt" is kept in whichever subfolder it
// occurs.
void FileHelper::CleanFolder(const std::string& path, const Names& ignoreFile) {
    for (const fs::path& file : RemovableBelow(path))
        if (!Contains(ignoreFile, file.filename().string())) fs::remove(file);
}

void FileHelper::CleanAllEmptyDirectory(const std::string& rootDir) {
    if (!IsDirectoryExists(rootDir)) return;
    // Collected first, because deleting folders during the recursive walk would disturb the
    // iterator.
    std::vector<fs::path> folders;
    for (auto& entry : fs::recursive_directory_iterator(rootDir))
        if (entry.is_directory()) folders.push_back(entry.path());
    for (const fs::path& folder : folders)
        if (fs::exists(folder) && RemovableBelow(folder).empty()) fs::remove_all(folder);
}

void FileHelper::CopyDirectory(const std::string& srcDir, const std::string& tgtDir, const Names& skips_dir_contains,
                               const Names& skips_ext) {
    // The target's path as seen from the source. From "/a", "/a/b" is "b" and "/a" itself is ".",
    // and both are refused; "/c" is "../c" and passes. Without this check, a copy could keep
    // descending into its own output. Canonical paths are compared so that links and ".." don't
    // hide the nesting.
    const fs::path way = fs::weakly_canonical(tgtDir).lexically_relative(fs::weakly_canonical(srcDir));
    if (!way.empty() && *way.begin() != "..") throw InvalidOperation(CSTRING::GET_CN(BuiltInText::FolderIntoItself));
    for (const std::string& skip : skips_dir_contains)
        if (srcDir.find(skip) != srcDir.npos) return LogInfo("skip dir {}", srcDir);
    if (!IsDirectoryExists(srcDir)) return;
    CreateDirectory(tgtDir);
    auto entries = Sorted(srcDir);
    for (auto& entry : entries) {
        std::string name = entry.path().filename().string();
        // Compares endings of the name, so both ".gz" and ".tar.gz" work here.
        bool skipped = std::any_of(skips_ext.begin(), skips_ext.end(), [&](auto& end) { return name.ends_with(end); });
        if (!entry.is_directory() && !skipped) CopyFile(entry.path().string(), JoinPath(tgtDir, name));
    }
    for (auto& entry : entries)
        if (entry.is_directory())
            CopyDirectory(entry.path().string(), JoinPath(tgtDir, entry.path().filename().string()), skips_dir_contains,
                          skips_ext);
}

// Lists direct subfolders only. A missing folder gives nullopt, a folder without subfolders an
// empty list.
std::optional<FileHelper::Names> FileHelper::GetSubFolders(const std::string& path) {
    if (!IsDirectoryExists(path)) return std::nullopt;
    Names folders;
    for (auto& entry : Sorted(path))
        if (entry.is_directory()) folders.push_back(entry.path().string());
    return folders;
}

std::optional<FileHelper::Names> FileHelper::GetAllFiles(const std::string& path, const std::string& exName) {
    if (!IsDirectoryExists(path)) return std::nullopt;
    // `exName` has no dot, as in "txt". An empty one matches nothing, since `GetExName` never
    // returns an empty string; in `GetAllFileInfos` it selects all files.
    return FilesWhere(path, [&](const std::optional<std::string>& name) { return name == exName; });
}

std::optional<std::vector<fs::directory_entry>> FileHelper::GetAllFileInfos(const std::string& path,
                                                                            const std::string& exName) {
    if (!IsDirectoryExists(path)) return std::nullopt;
    std::vector<fs::directory_entry> infos;
    for (const std::string& file :
         FilesWhere(path, [&](const std::optional<std::string>& name) { return exName.empty() || name == exName; }))
        infos.emplace_back(file);
    return infos;
}

FileHelper::Names FileHelper::GetAllFilesExcept(const std::string& path, const Names& exName) {
    if (!IsDirectoryExists(path)) throw FileNotFound(fmt::format("no folder \"{}\"", path));
    // A file for which `GetExName` finds no extension, such as "dir/a.", is included.
    return FilesWhere(path, [&](const std::optional<std::string>& name) { return !name || !Contains(exName, *name); });
}

// "dir/a.tar.gz" gives "gz" and "dir/readme" gives "readme". "dir/a." gives nullopt, and so does
// "a.txt", because a path without a slash is not examined.
std::optional<std::string> FileHelper::GetExName(const std::string& str) {
    size_t cut = str.find_last_of("/\\");
    if (cut == str.npos) return std::nullopt;
    std::string name = str.substr(cut + 1);
    // If there is no dot, `rfind` returns npos, and adding 1 wraps it to 0.
    name = name.substr(name.rfind('.') + 1);  // a name without a dot is kept whole
    if (name.empty()) return std::nullopt;
    return name;
}

// `path` is taken by value because the coroutine outlives the call; a reference could dangle after
// the first wait.
Sequence FileHelper::CleanupDirectory(std::string path, int count) {
    // Also keeps `i % count` below from dividing by zero.
    if (count < 1) throw BadArgument("CleanupDirectory deletes at least one file a frame");
    if (!IsDirectoryExists(path)) co_return;
    std::vector<fs::path> files = RemovableBelow(path);
    co_await EndOfFrame();
    for (size_t i = 0; i < files.size(); ++i) {
        fs::remove(files[i]);  // it is no error if the file has vanished in the meantime
        // With a count of 3, the first pause follows file 0 and the next one file 3, so the first
        // batch is a single file and later ones have 3.
        if (i % count == 0) co_await EndOfFrame();
    }
}

std::optional<std::string> FileHelper::BytesToUTF8(ByteView input) {
    // Empty input gives nullopt, not an empty string, so callers must test the result;
    // `StringToUTF8Bytes` does the same.
    if (input.empty()) return std::nullopt;
    return std::string(AsText(input));
}

std::optional<Bytes> FileHelper::StringToUTF8Bytes(const std::string& content) {
    if (content.empty()) return std::nullopt;
    return ToBytes(content);
}

// Works in place and repeats the key: with 3 key bytes, byte 3 uses the first one again. A second
// pass with the same key restores the input. The check for an empty key prevents a remainder by
// zero.
void FileHelper::XORDecode(std::span<uint8_t> input, const std::string& key) {
    if (key.empty()) return;
    for (size_t i = 0; i < input.size(); ++i) input[i] ^= static_cast<uint8_t>(key[i % key.size()]);
}

void FileHelper::XORDecode(std::span<uint8_t> input, uint8_t keyByte) {
    for (uint8_t& byte : input) byte ^= keyByte;
}

void FileHelper::DecodeWithAppConfigKey(Bytes& bytes) {
    GamePath::fileProcessor->ProcessBytes(bytes);
}

void FileHelper::XORAssetBundleContent(Bytes& bytes) {
    GamePath::fileProcessor->ProcessFileContentWithBundleIdKey(bytes);
}

std::optional<std::string> FileHelper::ReadEncodeFileInStreamingAssets(const std::string& fileName) {
    // Used only for the log message; the read below builds its own path inside the `try`, so a
    // failure there is logged as well.
    std::string path = JoinPath(GamePath::streamingAssetsPath, GamePath::fileProcessor->ProcessFileName(fileName));
    try {
        Bytes bytes =
            ReadFile(JoinInside(GamePath::streamingAssetsPath, GamePath::fileProcessor->ProcessFileName(fileName)));
        return GamePath::fileProcessor->ProcessFileContent(bytes);
    } catch (const std::exception& e) {
        LogError("Exception ReadEncodeFileInStreamingAssets.filePath:{},Error:{}", path, e.what());
        return std::nullopt;
    }
}

// The name is used as it stands, without `ProcessFileName`. Only a missing file gives nullopt;
// errors while reading are thrown.
std::optional<std::string> FileHelper::ReadEncodeFileInWritable(const std::string& fileName) {
    std::string path = JoinPath(GamePath::writablePath, fileName);
    if (!IsFileExists(path)) {
        LogError("Exception ReadEncodeFileInWritable filePath not exist.fileName:{},filePath:{}", fileName, path);
        return std::nullopt;
    }
    Bytes bytes = ReadFile(JoinInside(GamePath::writablePath, fileName));
    return GamePath::fileProcessor->ProcessFileContent(bytes);
}

// Returns the error's message, so nullopt means success. A name that `JoinInside` rejects throws
// instead.
std::optional<std::string> FileHelper::SaveFileInWritable(const std::string& fileName, const std::string& content) {
    const fs::path path = JoinInside(GamePath::writablePath, fileName);
    try {
        WriteAtomically(path, content);
        return std::nullopt;
    } catch (const std::exception& e) {
        return e.what();
    }
}

// ---- bundle names

// These characters break a bundle's URL, so that players couldn't download it.
const std::array<std::string_view, 10> PathHelper::urlInValidChars = {"+", "#", " ", "?",  "&",
                                                                      "=", "(", ")", "（", "）"};

bool PathHelper::CheckAssetBundlePathValid(std::string_view path) {
    // Searches for strings, not single chars, because the full-width parentheses take several
    // bytes in UTF-8. "ui(1).ab" fails, and an empty path passes.
    return std::none_of(urlInValidChars.begin(), urlInValidChars.end(),
                        [&](std::string_view bad) { return path.find(bad) != path.npos; });
}

}  // namespace client
