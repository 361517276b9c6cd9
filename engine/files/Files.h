// Whole files and folders. Failures are exceptions that name the file: `FileNotFound`, else `FileError`.
//
//     Bytes picture = ReadFile(folder / "a.png");
//     WriteAtomically(folder / "settings.json", text);      // afterwards the file is the old one or the new one
//     fs::path target = JoinInside(folder, nameFromOutside);  // throws when it would land elsewhere
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

namespace fs = std::filesystem;

Bytes ReadFile(const fs::path& path);
// UTF-8; a byte-order mark is cut off.
std::string ReadTextFile(const fs::path& path);
std::string_view WithoutByteOrderMark(std::string_view text);

// Writes aside, flushes, then renames. A kill or a full disk at any moment leaves the old content or the new one.
// Creates the folder when it is missing.
void WriteAtomically(const fs::path& path, ByteView content);
void WriteAtomically(const fs::path& path, std::string_view text);

// The same for content that comes piece by piece. What is not committed leaves no trace.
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
    // Without the flush a kill is still harmless, but a power cut may leave an empty file. For masses of small files.
    void Commit(bool flush = true);

private:
    fs::path path_, aside_;
    int id_ = -1;
};

// The same for a file that arrived under another name in the same folder.
void MoveIntoPlace(const fs::path& aside, const fs::path& path);

void AppendToFile(const fs::path& path, ByteView content);

// The files of a folder and everything below it, in name order: a folder's own files first, then folder by folder.
// Paths begin with `folder`. A missing folder has none.
std::vector<fs::path> FilesBelow(const fs::path& folder);

// Puts a "/" between the two unless one stands there. Serves addresses too.
std::string JoinPath(std::string_view base, std::string_view name);

// Joins a folder with a name that comes from outside (an archive, a server, a script). "\" counts as "/". A name that
// is absolute or climbs out of the folder throws BadArgument, and so does one that names no file at all.
fs::path JoinInside(const fs::path& folder, std::string_view outsideName);

// A folder of its own for tests and for work in progress; gone with the object.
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
