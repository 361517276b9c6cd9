#include "engine/files/RestingFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/core/Errors.h"

namespace engine {

struct RestingFile::Descriptor {
    const int number;
    explicit Descriptor(int number) : number(number) {}
    ~Descriptor() { close(number); }
    Descriptor(const Descriptor&) = delete;

    // The descriptors of the most recently used files, the latest at the end. A read in progress also holds its
    // descriptor, which thus stays open until the read ends.
    struct Awake {
        std::mutex lock;
        std::vector<std::shared_ptr<Descriptor>> all;
    };
    static Awake& awake() {
        static auto* awake = new Awake;
        return *awake;
    }
};

RestingFile::RestingFile(std::filesystem::path path) : path_(std::move(path)) {
    Wake();
}

std::shared_ptr<RestingFile::Descriptor> RestingFile::Wake() {
    Descriptor::Awake& awake = Descriptor::awake();
    std::shared_ptr<Descriptor> file = awake_.lock();
    if (!file) {
        const int number = open(path_.c_str(), O_RDONLY | O_CLOEXEC);
        struct stat found{};
        if (number < 0 || fstat(number, &found) != 0) {
            const int reason = errno;
            if (number >= 0) close(number);
            throw FileNotFound(fmt::format("can't open \"{}\": {}", path_.string(), std::strerror(reason)));
        }
        file = std::make_shared<Descriptor>(number);
        const Mark mark{found.st_dev, found.st_ino, uint64_t(found.st_size), found.st_mtime};
        if (mark_ != Mark() && mark_ != mark)
            throw FormatError(fmt::format("\"{}\" was replaced while it was in use", path_.string()));
        mark_ = mark;
        awake_ = file;
    }
    std::shared_ptr<Descriptor> resting;  // the descriptor that leaves the list; closed after the lock was released
    const std::lock_guard guard(awake.lock);
    std::erase(awake.all, file);
    awake.all.push_back(file);
    if (awake.all.size() > maxOpen) {
        resting = std::move(awake.all.front());
        awake.all.erase(awake.all.begin());
    }
    return file;
}

size_t RestingFile::ReadAt(uint64_t place, std::span<uint8_t> room) {
    const std::shared_ptr<Descriptor> file = Wake();
    size_t length = 0;
    while (length < room.size()) {
        const ssize_t got = pread(file->number, room.data() + length, room.size() - length, off_t(place + length));
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) throw FormatError(fmt::format("can't read \"{}\": {}", path_.string(), std::strerror(errno)));
        if (got == 0) break;
        length += size_t(got);
    }
    return length;
}

}  // namespace engine
