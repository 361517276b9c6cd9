// Reads and writes whole files, and lists folders. Failures are exceptions that name the file: `FileNotFound`, else
// `FileError`.
//
//     Bytes picture = ReadFile(folder / "a.png");
//     WriteAtomically(folder / "settings.json", text);      // afterwards the file is the old one or the new one
//     fs::path target = JoinInside(folder, nameFromOutside);  // throws if the path would leave the folder
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

namespace fs = std::filesystem;

Bytes ReadFile(const fs::path& path);
// ReadTextFile reads a UTF-8 text. Like WithoutByteOrderMark, it cuts off a byte-order mark at the beginning.
std::string ReadTextFile(const fs::path& path);
std::string_view WithoutByteOrderMark(std::string_view text);

// Writes to a temporary file, flushes it and renames it. If the process is killed or the disk is full, the file has
// either the old content or the new one. Creates the folder if it is missing.
void WriteAtomically(const fs::path& path, ByteView content);
void WriteAtomically(const fs::path& path, std::string_view text);

// Writes a file atomically, like WriteAtomically, but takes the content piece by piece. Without `Commit`, the old file
// stays.
//
//     AtomicFile file(path);
//     while (NextBlock(block)) file.Write(block);
//     file.Commit();
class AtomicFile {
public:
    explicit AtomicFile(fs::path path);
    ~AtomicFile();
    AtomicFile(const AtomicFile&) = delete;

    void Write(ByteView content);
    // Puts the new content in place of the old one. Pass false only for large numbers of small files, to save time: a
    // killed process still does no harm, but a power failure may leave an empty file.
    void Commit(bool flush = true);

private:
    fs::path path_, aside_;
    int id_ = -1;
};

// Replaces `path` by a complete file that was written under another name in the same folder.
void MoveIntoPlace(const fs::path& aside, const fs::path& path);

// Like WriteAtomically, this works for files of another user, too, if the folder can be written: the file is replaced by
// a copy first. Creates the file and its folder if they are missing.
void AppendToFile(const fs::path& path, ByteView content);

// Returns the files in a folder and all its subfolders, sorted by name: a folder's own files first, then one subfolder
// after the other. Paths begin with `folder`. Empty if the folder doesn't exist.
std::vector<fs::path> FilesBelow(const fs::path& folder);

// Joins two parts with a "/" unless there is one already. Also works for web addresses.
std::string JoinPath(std::string_view base, std::string_view name);

// Joins a folder with a name that comes from outside (an archive, a server, a script). "\" counts as "/". Throws
// BadArgument if the name is absolute, leaves the folder or names no file.
fs::path JoinInside(const fs::path& folder, std::string_view outsideName);

// A temporary folder for tests and for work in progress, deleted together with the object.
class ScratchFolder {
public:
    ScratchFolder();
    ~ScratchFolder();
    ScratchFolder(const ScratchFolder&) = delete;

    const fs::path& path() const { return path_; }
    fs::path operator/(const fs::path& name) const { return path_ / name; }

private:
    fs::path path_;
};

}  // namespace engine
