// File and folder operations in single calls. Errors of the file system are thrown as exceptions. Functions that write
// create the folder and replace a file atomically.
#pragma once

#include "client/Common.h"
#include "engine/core/Sequence.h"
#include "engine/files/BinaryWriter.h"
#include "engine/files/Files.h"
#include "engine/json/Records.h"

namespace client {

enum class FileMode { CreateNew = 1, Create = 2, Open = 3, OpenOrCreate = 4, Truncate = 5, Append = 6 };

class FileHelper {
public:
    using Names = std::vector<std::string>;

    static inline bool isSupportPersistent = true;
    static void InitSupportPersistent(bool isCheck) { isSupportPersistent = isSupportPersistent && !isCheck; }

    // ---- folders
    static void CreateDirectory(const std::string& path);
    static void CreateDirectoryFromFile(std::string path);  // accepts "\" as a separator
    static void CreateDirectoryFromFileName(const std::string& filePath);
    static void CreateDirectoryFromDirectoryName(const std::string& directoryName) { CreateDirectory(directoryName); }
    static bool CheckFileSavePath(const std::string& path);
    static bool CheckDirection(const std::string& path) { return CreateDirectory_Internal(path); }
    static bool CreateDirectory_Internal(const std::string& path);
    static bool IsDirectoryExists(const std::string& path) { return fs::is_directory(path); }
    static void ClearDirectoryCache() {}

    // ---- files
    static void WriteAllText(const std::string& path, const std::string& content) { WriteAtomically(path, content); }
    static void AppendAllText(const std::string& path, const std::string& content) {
        AppendToFile(path, AsBytes(content));
    }
    static void SaveFile(const std::string& path, const std::string& content, bool needUtf8) {
        WriteAllText(path, content);  // `needUtf8` has no effect: all texts are UTF-8
    }
    static void WriteAllLines(const std::string& path, const Names& lines);  // the folder must exist
    static void SaveBytes(const std::string& path, ByteView bytes) { WriteAtomically(path, bytes); }
    static void SaveBytes(const std::string& path, FileMode fileMode, ByteView bytes);
    // Writes the number of entries, then the name and record of each; the record serialises itself.
    template <class Dictionary>
    static void SaveFileAssetInfoDict(const std::string& path, FileMode fileMode, const Dictionary& input);
    // Writes an object as indented JSON. Its class must be described with Boost.Describe.
    template <class T>
    static void SerializeObjectToFile(const std::string& filePath, const T& obj) {
        WriteAllText(filePath, WriteJson(obj, JsonStyle::Indented));
    }
    template <class T>
    static T DeserializeObjectFromFile(const std::string& filePath) {
        return ReadJson<T>(ReadTextFile(filePath), filePath);
    }
    static std::string ReadFileText(const std::string& path, bool reportError);
    static void CopyFile(const std::string& path, const std::string& tarPath);
    static void DelFile(const std::string& path) { fs::remove(path); }
    static bool IsFileExists(const std::string& path) { return fs::is_regular_file(path); }

    // These functions work on whole folder trees. Symbolic links are deleted without following them.
    static void DelFolder(const std::string& path);
    // deletes the files, but keeps the folders
    static void CleanFolder(const std::string& path, const Names& ignoreFile = {});
    static void CleanAllEmptyDirectory(const std::string& rootDir);
    static void CopyDirectory(const std::string& srcDir, const std::string& tgtDir,
                              const Names& skips_dir_contains = {}, const Names& skips_ext = {});
    // The next three functions return nullopt if the folder is missing.
    static std::optional<Names> GetSubFolders(const std::string& path);
    static std::optional<Names> GetAllFiles(const std::string& path, const std::string& exName);
    static std::optional<std::vector<fs::directory_entry>> GetAllFileInfos(const std::string& path,
                                                                           const std::string& exName);
    static Names GetAllFilesExcept(const std::string& path, const Names& exName);
    // Returns the text after the last "." of a file's name, or the whole name if it has no dot. Returns nullopt if the
    // path has no folder part.
    static std::optional<std::string> GetExName(const std::string& str);
    // Deletes the files of a folder, `count` per frame.
    static Sequence CleanupDirectory(std::string path, int count);

    // Conversions between text and bytes; nullopt stands for a null text.
    static std::optional<std::string> BytesToUTF8(ByteView input);
    static std::optional<Bytes> StringToUTF8Bytes(const std::string& content);
    static void XORDecode(std::span<uint8_t> input, const std::string& key);
    static void XORDecode(std::span<uint8_t> input, uint8_t keyByte);
    static void XORDecode(std::span<uint8_t> input, size_t inputLength, uint8_t keyByte) {
        XORDecode(input.first(std::min(inputLength, input.size())), keyByte);
    }

    // Decode data or read files with the active IFileProcessor.
    static void DecodeWithAppConfigKey(Bytes& bytes);
    static void XORAssetBundleContent(Bytes& bytes);
    static std::optional<std::string> ReadEncodeFileInStreamingAssets(const std::string& fileName);
    static std::optional<std::string> ReadEncodeFileInWritable(const std::string& fileName);

    // For scripts that save data: writes a file below the writable folder, atomically. Returns the error's text, or
    // empty on success.
    static std::optional<std::string> SaveFileInWritable(const std::string& fileName, const std::string& content);

    BOOST_DESCRIBE_CLASS(FileHelper, (), (SaveFileInWritable), (), ())
};

class PathHelper {
public:
    // Characters that would break a URL; bundle paths must not contain them.
    static const std::array<std::string_view, 10> urlInValidChars;
    static bool CheckAssetBundlePathValid(std::string_view path);
};

template <class Dictionary>
void FileHelper::SaveFileAssetInfoDict(const std::string& path, FileMode fileMode, const Dictionary& input) {
    BinaryWriter out;
    out.Write<int32_t>(static_cast<int32_t>(input.size()));
    for (const auto& [name, info] : input) {
        out.WriteText(name);
        info.Write(out);
    }
    SaveBytes(path, fileMode, out.bytes());
}

}  // namespace client
