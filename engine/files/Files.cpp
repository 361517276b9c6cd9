#include "engine/files/Files.h"

#include <fcntl.h>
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

// An open file that closes itself.
class Descriptor {
public:
    Descriptor(const fs::path& path, int flags, const char* what) : path_(path), id_(open(path.c_str(), flags, 0666)) {
        if (id_ < 0) Fail(what, path);
    }
    ~Descriptor() {
        if (id_ >= 0) close(id_);
    }
    Descriptor(const Descriptor&) = delete;

    void Write(ByteView content) {
        while (!content.empty()) {
            ssize_t written = write(id_, content.data(), content.size());
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) Fail("write", path_);
            content = content.subspan(written);
        }
    }

    Bytes ReadAll() {
        struct stat info;
        if (fstat(id_, &info) != 0) Fail("read", path_);
        if (S_ISDIR(info.st_mode)) {
            errno = EISDIR;
            Fail("read", path_);
        }
        Bytes content(info.st_size);
        size_t length = 0;
        // Some files state no length, and some grow meanwhile: read until nothing comes.
        for (;;) {
            if (length == content.size())
                content.resize(length ? length + 4096 : std::max<size_t>(content.size(), 4096));
            ssize_t got = read(id_, content.data() + length, content.size() - length);
            if (got < 0 && errno == EINTR) continue;
            if (got < 0) Fail("read", path_);
            if (got == 0) break;
            length += got;
        }
        content.resize(length);
        return content;
    }

    void FlushAndClose() {
        if (fsync(id_) != 0) Fail("flush", path_);
        int id = std::exchange(id_, -1);
        if (close(id) != 0) Fail("close", path_);
    }

private:
    fs::path path_;
    int id_;
};

void CreateFolderOf(const fs::path& path) {
    if (path.has_parent_path()) fs::create_directories(path.parent_path());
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
    return Descriptor(path, O_RDONLY, "open").ReadAll();
}

std::string_view WithoutByteOrderMark(std::string_view text) {
    return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text;
}

std::string ReadTextFile(const fs::path& path) {
    return std::string(WithoutByteOrderMark(AsText(ReadFile(path))));
}

void WriteAtomically(const fs::path& path, ByteView content) {
    CreateFolderOf(path);
    // Always the same name aside: what a kill leaves is overwritten by the next write.
    fs::path aside = path;
    aside += ".new";
    try {
        Descriptor file(aside, O_WRONLY | O_CREAT | O_TRUNC, "create");
        file.Write(content);
        file.FlushAndClose();
        if (rename(aside.c_str(), path.c_str()) != 0) Fail("replace", path);
    } catch (...) {
        unlink(aside.c_str());
        throw;
    }
}

void WriteAtomically(const fs::path& path, std::string_view text) {
    WriteAtomically(path, AsBytes(text));
}

void AppendToFile(const fs::path& path, ByteView content) {
    CreateFolderOf(path);
    Descriptor(path, O_WRONLY | O_CREAT | O_APPEND, "append to").Write(content);
}

std::vector<fs::path> FilesBelow(const fs::path& folder) {
    std::vector<fs::path> files;
    if (fs::is_directory(folder)) AddFilesBelow(folder, files);
    return files;
}

fs::path JoinInside(const fs::path& folder, std::string_view outsideName) {
    auto refuse = [&](const char* why) {
        throw BadArgument(fmt::format("\"{}\" {} \"{}\"", outsideName, why, folder.string()));
    };
    std::string name(outsideName);
    std::replace(name.begin(), name.end(), '\\', '/');
    bool hasDrive = name.size() > 1 && name[1] == ':' && std::isalpha(static_cast<unsigned char>(name[0]));
    if (name.starts_with('/') || hasDrive || name.find('\0') != std::string::npos) refuse("is no name inside");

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
    if (parts.empty()) refuse("names nothing in");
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
