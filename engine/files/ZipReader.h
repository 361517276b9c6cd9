// Reads an archive from a file, from memory, or from the middle of a larger file. Any damage throws a FormatError that
// names the archive. Sizes that an entry states are checked before memory is allocated. Checksums are verified at the
// end of an entry: `Read` returns only verified content, `ReadBlocks` throws after the last block.
//
//     ZipReader zip = ZipReader::FromFile("base.ab");
//     if (auto entry = zip.Find("index.json")) Use(zip.Read(*entry));
//
// A reader serves one thread at a time.
#pragma once

#include "engine/files/Bytes.h"

struct zip;

namespace engine {

class RestingFile;

class ZipReader {
public:
    // The archive begins at `offset` and goes to the file's end.
    static ZipReader FromFile(const std::filesystem::path& path, uint64_t offset = 0);
    static ZipReader FromFile(const RestingFile& file, uint64_t offset = 0);
    static ZipReader FromMemory(std::shared_ptr<const Bytes> content, std::string name);
    static ZipReader FromMemory(Bytes content, std::string name = "archive in memory");

    struct Entry {
        std::string name;  // the name as stored; that of a folder ends in "/"
        uint64_t size = 0, packedSize = 0;
        uint32_t crc = 0;
    };
    const std::vector<Entry>& entries() const { return entries_; }
    std::optional<size_t> Find(std::string_view name) const;
    const Entry& At(size_t index) const;  // throws OutOfRange

    Bytes Read(size_t index) const;
    // Passes the content to `use` in blocks of at most `blockSize` bytes. Stops and returns false when `use` returns
    // false.
    bool ReadBlocks(size_t index, size_t blockSize, const std::function<bool(ByteView)>& use) const;

    const std::string& name() const { return name_; }

private:
    struct Discard {
        void operator()(zip* archive) const;
    };
    ZipReader(std::string name, uint64_t size, std::shared_ptr<const Bytes> memory,
              std::unique_ptr<zip, Discard> archive);
    std::string name_;
    std::shared_ptr<const Bytes> memory_;  // must outlive archive_, which reads it
    std::unique_ptr<zip, Discard> archive_;
    std::vector<Entry> entries_;
    std::unordered_map<std::string_view, size_t> byName_;  // views into entries_, whose texts never move
};

}  // namespace engine
