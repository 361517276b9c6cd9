// A file that is read now and then, and may be for hours. Of all such ones only the last used are really open: a program
// may have no more than some hundred, and then couldn't write anything either.
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

class RestingFile {
public:
    static constexpr size_t mostOpen = 100;

    // Throws FileNotFound.
    explicit RestingFile(std::filesystem::path path);
    uint64_t size() const { return mark_.size; }
    // How many bytes there were. Throws when they can't be read, or another file has taken this one's place while it
    // rested.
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
