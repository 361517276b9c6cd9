// Writes an archive. The same entries in the same order give the same bytes, unless a time is set.
//
//     ZipWriter zip(9);
//     zip.Add("index.json", text);
//     zip.WriteTo("base.ab");
#pragma once

#include "engine/files/Bytes.h"

struct zip;
struct zip_source;

namespace engine {

class ZipWriter {
public:
    // Deflate level 0 (stored) to 9.
    explicit ZipWriter(int level = 9);
    ~ZipWriter();
    ZipWriter(const ZipWriter&) = delete;

    // Sets the time stamp of the entries; without it they get the beginning of 1980.
    void SetTime(std::time_t time) { time_ = time; }

    void Add(std::string_view name, ByteView content);
    void Add(std::string_view name, std::string_view text) { Add(name, AsBytes(text)); }
    void AddFolder(std::string_view name);

    // Return the finished archive or write it to a file. No entries can be added afterwards.
    Bytes Finish();
    void WriteTo(const std::filesystem::path& path);

private:
    [[noreturn]] void Fail(std::string_view name);
    void Stamp(int64_t index);

    int level_;
    std::optional<std::time_t> time_;
    std::deque<Bytes> contents_;  // kept until the archive is closed, which packs them
    zip_source* target_ = nullptr;
    zip* archive_ = nullptr;
};

}  // namespace engine
