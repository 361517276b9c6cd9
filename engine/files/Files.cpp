#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

#include "engine/core/Errors.h"

namespace engine {
namespace {

[[noreturn]] void Fail(const char* what, const fs::path& path) {
    std::string text = fmt::format("can't {} \"{}\": {}", what, path.string(), std::strerror(errno));
    if (errno == ENOENT) throw FileNotFound(text);
    throw FileError(text);
}

int OpenOrFail(const fs::path& path, int flags, const char* what) {
    int id = open(path.c_str(), flags | O_CLOEXEC, 0666);
    if (id < 0) Fail(what, path);
    return id;
}

struct CloseAtEnd {
    int id;
    ~CloseAtEnd() { close(id); }
};

// Returns whether the file may not be written, as one that belongs to another user after a start as root.
bool IsOfOthers(const fs::path& path) {
    const int id = open(path.c_str(), O_WRONLY | O_NONBLOCK | O_CLOEXEC);
    const bool isDenied = id < 0 && errno == EACCES;
    if (id >= 0) close(id);
    return isDenied;
}

void WriteAll(int id, ByteView content, const fs::path& path) {
    while (!content.empty()) {
        ssize_t written = write(id, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) Fail("write", path);
        content = content.subspan(written);
    }
}

void CreateFolderOf(const fs::path& path) {
    std::error_code error;
    if (path.has_parent_path()) fs::create_directories(path.parent_path(), error);
    if (error) throw FileError(fmt::format("can't create the folder of \"{}\": {}", path.string(), error.message()));
}

void AddFilesBelow(const fs::path& folder, std::vector<fs::path>& files) {
    std::vector<fs::path> folders;
    size_t first = files.size();
    for (auto& entry : fs::directory_iterator(folder)) (entry.is_directory() ? folders : files).push_back(entry.path());
    std::sort(files.begin() + first, files.end());
    std::sort(folders.begin(), folders.end());
    for (auto& inner : folders) AddFilesBelow(inner, files);
}

}  // namespace

Bytes ReadFile(const fs::path& path) {
    CloseAtEnd file{OpenOrFail(path, O_RDONLY, "open")};
    struct stat info;
    if (fstat(file.id, &info) != 0) Fail("read", path);
    Bytes content(info.st_size + 1);  // one byte more, so that the read that finds the end needs no larger buffer
    size_t length = 0;
    // Some files report no size, and some grow while they are read: read until nothing more comes.
    for (;;) {
        if (length == content.size()) content.resize(length + 65536);
        ssize_t got = read(file.id, content.data() + length, content.size() - length);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) Fail("read", path);
        if (got == 0) break;
        length += got;
    }
    content.resize(length);
    return content;
}

std::string_view WithoutByteOrderMark(std::string_view text) {
    return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text;
}

std::string ReadTextFile(const fs::path& path) {
    return std::string(WithoutByteOrderMark(AsText(ReadFile(path))));
}

// Writes to a temporary file, which always has the same name, so that the next write reuses what a killed process has
// left behind. No real file may have that name, since its content is lost. Another name is taken only if the same file
// is being written elsewhere right now, or if a folder has that name. A link of that name is removed, and the file that
// it leads to keeps its content. Another user's file is removed, too.
AtomicFile::AtomicFile(fs::path path) : path_(std::move(path)) {
    CreateFolderOf(path_);
    for (int others = 0, round = 0; round < 1000; ++round) {
        aside_ = path_;
        aside_ += others == 0 ? ".new~" : fmt::format(".new{}~", others);
        std::error_code unknown;  // ignored, because opening the file reports the same error
        const fs::file_type there = fs::symlink_status(aside_, unknown).type();
        if (there == fs::file_type::symlink || IsOfOthers(aside_)) fs::remove(aside_, unknown);
        if (there == fs::file_type::directory) {
            ++others;
            continue;
        }
        id_ = OpenOrFail(aside_, O_WRONLY | O_CREAT | O_NOFOLLOW, "create");
        const bool taken = flock(id_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
        // Before we got the lock, its previous owner may have renamed or deleted the file that we opened.
        struct stat opened, present;
        if (!taken && fstat(id_, &opened) == 0 && stat(aside_.c_str(), &present) == 0 &&
            opened.st_ino == present.st_ino) {
            if (opened.st_nlink <= 1 && ftruncate(id_, 0) == 0) return;
            unlink(aside_.c_str());
        }
        close(id_);
        others += taken;
    }
    Fail("create", aside_);
}

AtomicFile::~AtomicFile() {
    if (id_ < 0) return;
    unlink(aside_.c_str());
    close(id_);
}

void AtomicFile::Write(ByteView content) {
    WriteAll(id_, content, aside_);
}

void AtomicFile::Commit(bool flush) {
    if (flush && fsync(id_) != 0) Fail("flush", aside_);
    if (rename(aside_.c_str(), path_.c_str()) != 0) Fail("replace", path_);
    close(std::exchange(id_, -1));
}

void WriteAtomically(const fs::path& path, ByteView content) {
    AtomicFile file(path);
    file.Write(content);
    file.Commit();
}

void WriteAtomically(const fs::path& path, std::string_view text) {
    WriteAtomically(path, AsBytes(text));
}

void MoveIntoPlace(const fs::path& aside, const fs::path& path) {
    CloseAtEnd file{OpenOrFail(aside, O_RDONLY, "open")};
    if (fsync(file.id) != 0) Fail("flush", aside);
    if (rename(aside.c_str(), path.c_str()) != 0) Fail("replace", path);
}

void AppendToFile(const fs::path& path, ByteView content) {
    CreateFolderOf(path);
    if (IsOfOthers(path)) {
        AtomicFile copy(path);
        copy.Write(ReadFile(path));
        copy.Commit();
    }
    CloseAtEnd file{OpenOrFail(path, O_WRONLY | O_CREAT | O_APPEND, "append to")};
    WriteAll(file.id, content, path);
}

std::vector<fs::path> FilesBelow(const fs::path& folder) {
    std::vector<fs::path> files;
    if (fs::is_directory(folder)) AddFilesBelow(folder, files);
    return files;
}

std::string JoinPath(std::string_view base, std::string_view name) {
    if (base.empty() || name.empty()) return std::string(base) + std::string(name);
    bool ends = base.ends_with('/') || base.ends_with('\\'), begins = name.starts_with('/');
    if (ends && begins) name.remove_prefix(1);
    return fmt::format("{}{}{}", base, ends || begins ? "" : "/", name);
}

fs::path JoinInside(const fs::path& folder, std::string_view outsideName) {
    auto refuse = [&](const char* why) {
        throw BadArgument(fmt::format("\"{}\" {} \"{}\"", outsideName, why, folder.string()));
    };
    std::string name(outsideName);
    std::replace(name.begin(), name.end(), '\\', '/');
    bool hasDrive = name.size() > 1 && name[1] == ':' && std::isalpha(static_cast<unsigned char>(name[0]));
    if (name.starts_with('/') || hasDrive || name.find('\0') != std::string::npos) refuse("is not a relative path in");

    std::vector<std::string_view> parts;
    for (size_t begin = 0; begin <= name.size();) {
        size_t end = std::min(name.find('/', begin), name.size());
        std::string_view part = std::string_view(name).substr(begin, end - begin);
        begin = end + 1;
        if (part.empty() || part == ".") continue;
        if (part != "..") {
            parts.push_back(part);
        } else {
            if (parts.empty()) refuse("lies outside");
            parts.pop_back();
        }
    }
    if (parts.empty()) refuse("names no file in");
    fs::path joined = folder;
    for (std::string_view part : parts) joined /= part;
    return joined;
}

ScratchFolder::ScratchFolder() {
    std::string name = (fs::temp_directory_path() / "scratch-XXXXXX").string();
    if (!mkdtemp(name.data())) Fail("create", name);
    path_ = name;
}

ScratchFolder::~ScratchFolder() {
    std::error_code ignored;
    fs::remove_all(path_, ignored);
}

}  // namespace engine
