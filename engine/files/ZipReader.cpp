#include "engine/files/ZipReader.h"

#include <zip.h>

#include "engine/core/Errors.h"

namespace engine {
namespace {

std::string TextOf(zip_error_t& error) {
    std::string text = zip_error_strerror(&error);
    zip_error_fini(&error);
    return text;
}

// An entry lies inside its archive, and deflate can't do better than about 1 to 1032.
bool IsPlausible(const zip_stat_t& info, uint64_t archiveSize) {
    return info.comp_size <= archiveSize && info.size <= info.comp_size * 1040 + 1024;
}

struct CloseEntry {
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};

}  // namespace

void ZipReader::Discard::operator()(zip* archive) const {
    zip_discard(archive);
}

static zip* Open(zip_source_t* source, zip_error_t& error, const std::string& name) {
    zip* archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (archive) return archive;
    if (source) zip_source_free(source);
    throw FormatError(fmt::format("\"{}\" is no archive: {}", name, TextOf(error)));
}

ZipReader ZipReader::FromFile(const std::filesystem::path& path, uint64_t offset) {
    std::error_code ignored;
    uint64_t size = std::filesystem::file_size(path, ignored);
    if (ignored) throw FileNotFound(fmt::format("can't open \"{}\": {}", path.string(), ignored.message()));
    // libzip takes no bytes at all for an empty archive.
    if (offset >= size) throw FormatError(fmt::format("\"{}\" is no archive: nothing at {}", path.string(), offset));
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_file_create(path.c_str(), offset, offset ? size - offset : -1, &error);
    return ZipReader(path.string(), size - offset, nullptr,
                     std::unique_ptr<zip, Discard>(Open(source, error, path.string())));
}

ZipReader ZipReader::FromMemory(Bytes content, std::string name) {
    if (content.empty()) throw FormatError(fmt::format("\"{}\" is no archive: no bytes", name));
    auto memory = std::make_unique<Bytes>(std::move(content));
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(memory->data(), memory->size(), 0, &error);
    std::unique_ptr<zip, Discard> archive(Open(source, error, name));
    uint64_t size = memory->size();
    return ZipReader(std::move(name), size, std::move(memory), std::move(archive));
}

ZipReader::ZipReader(std::string name, uint64_t size, std::unique_ptr<Bytes> memory,
                     std::unique_ptr<zip, Discard> archive)
    : name_(std::move(name)), memory_(std::move(memory)), archive_(std::move(archive)) {
    entries_.resize(zip_get_num_entries(archive_.get(), 0));
    byName_.reserve(entries_.size());
    for (size_t i = 0; i < entries_.size(); ++i) {
        zip_stat_t info;
        if (zip_stat_index(archive_.get(), i, 0, &info) != 0 || !(info.valid & ZIP_STAT_SIZE) || !info.name)
            throw FormatError(fmt::format("\"{}\": entry {} can't be read", name_, i));
        if (!IsPlausible(info, size))
            throw FormatError(fmt::format("\"{}\": \"{}\" states {} bytes for {} packed ones", name_, info.name,
                                          info.size, info.comp_size));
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
    Bytes content(At(index).size);
    size_t length = 0;
    ReadBlocks(index, std::max<size_t>(content.size(), 1), [&](ByteView block) {
        std::memcpy(content.data() + length, block.data(), block.size());
        length += block.size();
        return true;
    });
    return content;
}

bool ZipReader::ReadBlocks(size_t index, size_t blockSize, const std::function<bool(ByteView)>& use) const {
    const Entry& entry = At(index);
    std::unique_ptr<zip_file_t, CloseEntry> file(zip_fopen_index(archive_.get(), index, 0));
    auto damaged = [&](std::string_view why) {
        return FormatError(fmt::format("\"{}\": \"{}\" is damaged: {}", name_, entry.name, why));
    };
    if (!file) throw damaged(zip_error_strerror(zip_get_error(archive_.get())));
    Bytes block(blockSize);
    uint64_t length = 0;
    // Reading on until nothing comes makes libzip test the checksum.
    for (;;) {
        zip_int64_t got = zip_fread(file.get(), block.data(), block.size());
        if (got < 0) throw damaged(zip_error_strerror(zip_file_get_error(file.get())));
        if (got == 0) break;
        length += got;
        if (length > entry.size) throw damaged("longer than stated");
        if (!use({block.data(), static_cast<size_t>(got)})) return false;
    }
    if (length != entry.size) throw damaged("shorter than stated");
    return true;
}

}  // namespace engine
