#include "engine/files/ZipReader.h"

#include <zip.h>

#include "engine/core/Errors.h"
#include "engine/files/RestingFile.h"

namespace engine {
namespace {

std::string TextOf(zip_error_t& error) {
    std::string text = zip_error_strerror(&error);
    zip_error_fini(&error);
    return text;
}

// Returns whether the sizes of an entry are possible. It can't be larger than its archive, and deflate can't pack
// better than about 1 to 1032.
bool IsPlausible(const zip_stat_t& info, uint64_t archiveSize) {
    return info.comp_size <= archiveSize && info.size <= info.comp_size * 1040 + 1024;
}

// The reason why this thread couldn't read a file. Kept here because exceptions can't pass through libzip, which is
// written in C.
thread_local std::string unreadable;

FormatError Story(std::string damage) {
    const std::string reason = std::exchange(unreadable, "");
    return FormatError(reason.empty() ? damage : reason);
}

// A part of a file, as a source for libzip.
struct FileSource {
    RestingFile file;
    uint64_t begin, length, place = 0;
    zip_error_t error{};

    // libzip reads a long directory in thousands of tiny pieces. Small pieces that follow each other are therefore taken
    // from a larger one.
    std::array<uint8_t, 4096> part{};
    uint64_t partBegin = 0, partEnd = 0, next = 0;  // `next`: where the last request ended

    size_t ReadHere(std::span<uint8_t> room) {
        const bool follows = std::exchange(next, place + room.size()) == place;
        if (!follows || room.size() >= part.size()) return file.ReadAt(begin + place, room);
        if (place < partBegin || next > partEnd) {
            partEnd = 0;  // stays so if reading fails
            const size_t got = file.ReadAt(begin + place, std::span(part).first(std::min(part.size(), length - place)));
            partBegin = place;
            partEnd = place + got;
        }
        const size_t got = std::min(room.size(), size_t(partEnd - place));
        std::copy_n(part.begin() + ptrdiff_t(place - partBegin), got, room.begin());
        return got;
    }
    zip_int64_t Read(void* room, uint64_t size) {
        try {
            const size_t got = ReadHere({static_cast<uint8_t*>(room), size_t(std::min(size, length - place))});
            place += got;
            return zip_int64_t(got);
        } catch (const std::exception& e) {
            unreadable = e.what();
            return Fail(ZIP_ER_READ, EIO);
        }
    }
    zip_int64_t Fail(int kind, int reason = 0) {
        zip_error_set(&error, kind, reason);
        return -1;
    }
    zip_int64_t Answer(void* data, uint64_t size, zip_source_cmd_t command) {
        switch (command) {
            case ZIP_SOURCE_OPEN:
                place = 0;
                return 0;
            case ZIP_SOURCE_READ:
                return Read(data, size);
            case ZIP_SOURCE_SEEK: {
                const zip_int64_t to = zip_source_seek_compute_offset(place, length, data, size, &error);
                if (to >= 0) place = uint64_t(to);
                return to < 0 ? -1 : 0;
            }
            case ZIP_SOURCE_TELL:
                return zip_int64_t(place);
            case ZIP_SOURCE_STAT: {
                auto& stat = *static_cast<zip_stat_t*>(data);
                zip_stat_init(&stat);
                stat.size = length;
                stat.valid |= ZIP_STAT_SIZE;
                return sizeof(stat);
            }
            case ZIP_SOURCE_ERROR:
                return zip_error_to_data(&error, data, size);
            case ZIP_SOURCE_SUPPORTS:
                return zip_source_make_command_bitmap(ZIP_SOURCE_OPEN, ZIP_SOURCE_READ, ZIP_SOURCE_CLOSE,
                                                      ZIP_SOURCE_STAT, ZIP_SOURCE_ERROR, ZIP_SOURCE_FREE,
                                                      ZIP_SOURCE_SEEK, ZIP_SOURCE_TELL, ZIP_SOURCE_SUPPORTS, -1);
            case ZIP_SOURCE_CLOSE:
                return 0;
            case ZIP_SOURCE_FREE:
                delete this;
                return 0;
            default:
                return Fail(ZIP_ER_OPNOTSUPP);
        }
    }
};

// Reads one entry.
class OpenEntry {
public:
    OpenEntry(const ZipReader& zip, ::zip* archive, size_t index)
        : zip_(zip), entry_(zip.At(index)), file_(zip_fopen_index(archive, index, 0)) {
        if (!file_) Fail(zip_error_strerror(zip_get_error(archive)));
    }
    ~OpenEntry() {
        if (file_) zip_fclose(file_);
    }
    OpenEntry(const OpenEntry&) = delete;

    // Reads the next bytes into all or part of the buffer and returns their number, which is 0 at the end. Reading
    // beyond the last byte makes libzip verify the checksum.
    size_t Next(std::span<uint8_t> room) {
        uint8_t behind;
        if (room.empty()) room = {&behind, 1};
        zip_int64_t got = zip_fread(file_, room.data(), room.size());
        if (got < 0) Fail(zip_error_strerror(zip_file_get_error(file_)));
        length_ += got;
        if (length_ > entry_.size) Fail("longer than the archive's index says");
        if (got == 0 && length_ < entry_.size) Fail("shorter than the archive's index says");
        return got;
    }

private:
    [[noreturn]] void Fail(std::string_view why) {
        const FormatError error = Story(fmt::format("\"{}\": \"{}\" is damaged: {}", zip_.name(), entry_.name, why));
        if (file_) zip_fclose(std::exchange(file_, nullptr));
        throw error;
    }

    const ZipReader& zip_;
    const ZipReader::Entry& entry_;
    zip_file_t* file_;
    uint64_t length_ = 0;
};

}  // namespace

void ZipReader::Discard::operator()(zip* archive) const {
    zip_discard(archive);
}

static zip* Open(zip_source_t* source, zip_error_t& error, const std::string& name) {
    zip* archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (archive) return archive;
    if (source) zip_source_free(source);
    throw Story(fmt::format("\"{}\" is no archive: {}", name, TextOf(error)));
}

ZipReader ZipReader::FromFile(const std::filesystem::path& path, uint64_t offset) {
    return FromFile(RestingFile(path), offset);
}

ZipReader ZipReader::FromFile(const RestingFile& file, uint64_t offset) {
    const std::string name = file.path().string();
    const uint64_t size = file.size();
    // libzip would take an empty range for an archive without entries.
    if (offset >= size) throw FormatError(fmt::format("\"{}\" is no archive: it ends before byte {}", name, offset));
    zip_error_t error;
    zip_error_init(&error);
    const auto answer = [](void* self, void* data, zip_uint64_t length, zip_source_cmd_t command) {
        return static_cast<FileSource*>(self)->Answer(data, length, command);
    };
    auto made = std::make_unique<FileSource>(file, offset, size - offset);
    zip_source_t* source = zip_source_function_create(answer, made.get(), &error);
    if (source) made.release();  // now owned by the source
    return ZipReader(name, size - offset, nullptr, std::unique_ptr<zip, Discard>(Open(source, error, name)));
}

ZipReader ZipReader::FromMemory(Bytes content, std::string name) {
    return FromMemory(std::make_shared<const Bytes>(std::move(content)), std::move(name));
}

ZipReader ZipReader::FromMemory(std::shared_ptr<const Bytes> memory, std::string name) {
    if (memory->empty()) throw FormatError(fmt::format("\"{}\" is no archive: it is empty", name));
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(memory->data(), memory->size(), 0, &error);
    std::unique_ptr<zip, Discard> archive(Open(source, error, name));
    uint64_t size = memory->size();
    return ZipReader(std::move(name), size, std::move(memory), std::move(archive));
}

ZipReader::ZipReader(std::string name, uint64_t size, std::shared_ptr<const Bytes> memory,
                     std::unique_ptr<zip, Discard> archive)
    : name_(std::move(name)), memory_(std::move(memory)), archive_(std::move(archive)) {
    entries_.resize(zip_get_num_entries(archive_.get(), 0));
    byName_.reserve(entries_.size());
    for (size_t i = 0; i < entries_.size(); ++i) {
        zip_stat_t info;
        if (zip_stat_index(archive_.get(), i, 0, &info) != 0 || !(info.valid & ZIP_STAT_SIZE) || !info.name)
            throw FormatError(fmt::format("\"{}\": entry {} can't be read", name_, i));
        if (!IsPlausible(info, size))
            throw FormatError(fmt::format("\"{}\": \"{}\" can't have {} bytes, since only {} are packed", name_,
                                          info.name, info.size, info.comp_size));
        entries_[i] = {info.name, info.size, info.comp_size, info.crc};
        byName_.emplace(entries_[i].name, i);
    }
}

std::optional<size_t> ZipReader::Find(std::string_view name) const {
    auto found = byName_.find(name);
    if (found == byName_.end()) return std::nullopt;
    return found->second;
}

const ZipReader::Entry& ZipReader::At(size_t index) const {
    if (index >= entries_.size()) throw OutOfRange(fmt::format("\"{}\" has no entry {}", name_, index));
    return entries_[index];
}

Bytes ZipReader::Read(size_t index) const {
    OpenEntry entry(*this, archive_.get(), index);
    Bytes content(At(index).size);
    size_t length = 0;
    while (size_t got = entry.Next(std::span(content).subspan(length))) length += got;
    return content;
}

bool ZipReader::ReadBlocks(size_t index, size_t blockSize, const std::function<bool(ByteView)>& use) const {
    OpenEntry entry(*this, archive_.get(), index);
    Bytes block(blockSize);
    while (size_t got = entry.Next(block))
        if (!use(ByteView(block).first(got))) return false;
    return true;
}

}  // namespace engine

#if __has_feature(thread_sanitizer)
// libzip asks for the time zone. Without TZ, the C library then replaces its copy of the zone's name in each call. The
// thread sanitizer would report that as a race, because it doesn't see the library's lock.
[[maybe_unused]] static const int hasTimeZone = ::setenv("TZ", ":/etc/localtime", 0);
#endif
