// A file that is read now and then, perhaps for hours. Only the most recently used of these files are kept open: a
// process may open only a few hundred, and beyond that it couldn't write files either.
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

class RestingFile {
public:
    static constexpr size_t maxOpen = 100;

    // Throws FileNotFound if the file can't be opened.
    explicit RestingFile(std::filesystem::path path);
    const std::filesystem::path& path() const { return path_; }
    uint64_t size() const { return mark_.size; }
    // Reads from `place` on, until `room` is full or the file ends, and returns the number of bytes read. Throws if
    // reading fails, or if the file was replaced by another one while it was closed.
    size_t ReadAt(uint64_t place, std::span<uint8_t> room);

private:
    struct Descriptor;
    struct Mark {
        uint64_t device = 0, number = 0, size = 0;
        int64_t changed = 0;
        bool operator==(const Mark&) const = default;
    };
    std::shared_ptr<Descriptor> Wake();

    std::filesystem::path path_;
    Mark mark_;
    std::weak_ptr<Descriptor> awake_;
};

}  // namespace engine
