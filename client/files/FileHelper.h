// The client's file and folder work in single calls. Errors of the file system are exceptions; writers make the folder
// and replace a file whole or not at all.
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

    // Folders
    static void CreateDirectory(const std::string& path);
    static void CreateDirectoryFromFile(std::string path);  // takes "\" for "/"
    static void CreateDirectoryFromFileName(const std::string& filePath);
    static void CreateDirectoryFromDirectoryName(const std::string& directoryName) { CreateDirectory(directoryName); }
    static bool CheckFileSavePath(const std::string& path);
    static bool CheckDirection(const std::string& path) { return CreateDirectory_Internal(path); }
    static bool CreateDirectory_Internal(const std::string& path);
    static bool IsDirectoryExists(const std::string& path) { return fs::is_directory(path); }
    static void ClearDirectoryCache() {}

    // Files
    static void WriteAllText(const std::string& path, const std::string& content) { WriteAtomically(path, content); }
    static void AppendAllText(const std::string& path, const std::string& content) {
        AppendToFile(path, AsBytes(content));
    }
    static void SaveFile(const std::string& path, const std::string& content, bool needUtf8) {
        WriteAllText(path, content);  // the default encoding is UTF-8 too
    }
    static void WriteAllLines(const std::string& path, const Names& lines);  // the folder must exist
    static void SaveBytes(const std::string& path, ByteView bytes) { WriteAtomically(path, bytes); }
    static void SaveBytes(const std::string& path, FileMode fileMode, ByteView bytes);
    // A count, then name and record for each; the record writes itself.
    template <class Dictionary>
    static void SaveFileAssetInfoDict(const std::string& path, FileMode fileMode, const Dictionary& input);
    // Any described class, as indented JSON.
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

    // Folder trees. Of a link only the link itself is deleted.
    static void DelFolder(const std::string& path);
    static void CleanFolder(const std::string& path, const Names& ignoreFile = {});  // folders stay
    static void CleanAllEmptyDirectory(const std::string& rootDir);
    static void CopyDirectory(const std::string& srcDir, const std::string& tgtDir,
                              const Names& skips_dir_contains = {}, const Names& skips_ext = {});
    // None for a missing folder.
    static std::optional<Names> GetSubFolders(const std::string& path);
    static std::optional<Names> GetAllFiles(const std::string& path, const std::string& exName);
    static std::optional<std::vector<fs::directory_entry>> GetAllFileInfos(const std::string& path,
                                                                           const std::string& exName);
    static Names GetAllFilesExcept(const std::string& path, const Names& exName);
    // What follows the last "." of a file's name, or the whole name without one. None without a folder part.
    static std::optional<std::string> GetExName(const std::string& str);
    // Deletes a folder's files, `count` a frame.
    static Sequence CleanupDirectory(std::string path, int count);

    // Text and bytes; none stands for no text.
    static std::optional<std::string> BytesToUTF8(ByteView input);
    static std::optional<Bytes> StringToUTF8Bytes(const std::string& content);
    static void XORDecode(std::span<uint8_t> input, const std::string& key);
    static void XORDecode(std::span<uint8_t> input, uint8_t keyByte);
    static void XORDecode(std::span<uint8_t> input, size_t inputLength, uint8_t keyByte) {
        XORDecode(input.first(std::min(inputLength, input.size())), keyByte);
    }

    // Through the active file processor
    static void DecodeWithAppConfigKey(Bytes& bytes);
    static void XORAssetBundleContent(Bytes& bytes);
    static std::optional<std::string> ReadEncodeFileInStreamingAssets(const std::string& fileName);
    static std::optional<std::string> ReadEncodeFileInWritable(const std::string& fileName);

    // How scripts save what has to last: a file below the writable folder, whole or not at all. Answers what went
    // wrong.
    static std::optional<std::string> SaveFileInWritable(const std::string& fileName, const std::string& content);

    BOOST_DESCRIBE_CLASS(FileHelper, (), (SaveFileInWritable), (), ())
};

class PathHelper {
public:
    // What breaks an address; bundle paths must be free of it.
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
