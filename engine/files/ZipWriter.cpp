#include "engine/files/ZipWriter.h"

#include <zip.h>

#include <ctime>

#include "engine/core/Errors.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// libzip initializes itself when it opens its first archive. If several threads do that at once, some of them can't
// write. So this opens one before there are any threads.
[[maybe_unused]] const bool isInitialized = [] {
    zip_source* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_discard(zip_open_from_source(target, ZIP_TRUNCATE, nullptr));
    return true;
}();

}  // namespace

ZipWriter::ZipWriter(int level) : level_(level) {
    if (level < 0 || level > 9) throw BadArgument(fmt::format("deflate level {} is not 0 to 9", level));
    target_ = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    if (target_) archive_ = zip_open_from_source(target_, ZIP_TRUNCATE, nullptr);
    if (!archive_) {
        if (target_) zip_source_free(target_);
        throw Failure("can't create an archive");
    }
    zip_source_keep(target_);  // closing the archive releases one reference, ours keeps the bytes
}

ZipWriter::~ZipWriter() {
    if (archive_) zip_discard(archive_);
    zip_source_free(target_);
}

void ZipWriter::Add(std::string_view name, ByteView content) {
    if (!archive_) throw InvalidOperation("the archive is closed already");
    contents_.emplace_back(content.begin(), content.end());
    zip_source_t* source = zip_source_buffer(archive_, contents_.back().data(), content.size(), 0);
    if (!source) Fail(name);
    int64_t index = zip_file_add(archive_, std::string(name).c_str(), source, ZIP_FL_ENC_UTF_8);
    if (index < 0) {
        zip_source_free(source);
        Fail(name);
    }
    int method = level_ == 0 ? ZIP_CM_STORE : ZIP_CM_DEFLATE;
    if (zip_set_file_compression(archive_, index, method, level_) != 0) Fail(name);
    Stamp(index);
}

void ZipWriter::AddFolder(std::string_view name) {
    if (!archive_) throw InvalidOperation("the archive is closed already");
    int64_t index = zip_dir_add(archive_, std::string(name).c_str(), ZIP_FL_ENC_UTF_8);
    if (index < 0) Fail(name);
    Stamp(index);
}

void ZipWriter::Stamp(int64_t index) {
    uint16_t date = 1 << 5 | 1, clock = 0;  // 1 January 1980, the earliest date in a zip archive
    if (std::tm when; time_ && localtime_r(&*time_, &when) && when.tm_year >= 80) {
        date = static_cast<uint16_t>((when.tm_year - 80) << 9 | (when.tm_mon + 1) << 5 | when.tm_mday);
        clock = static_cast<uint16_t>(when.tm_hour << 11 | when.tm_min << 5 | when.tm_sec / 2);
    }
    zip_file_set_dostime(archive_, index, clock, date, 0);
}

Bytes ZipWriter::Finish() {
    if (!archive_) throw InvalidOperation("the archive is closed already");
    if (zip_get_num_entries(archive_, 0) == 0) throw InvalidOperation("an archive needs an entry");
    if (zip_close(archive_) != 0) Fail("the archive's index");
    archive_ = nullptr;
    contents_.clear();
    zip_stat_t info;
    if (zip_source_stat(target_, &info) != 0 || zip_source_open(target_) != 0)
        throw Failure("the finished archive can't be read");
    Bytes packed(info.size);
    zip_int64_t got = zip_source_read(target_, packed.data(), packed.size());
    zip_source_close(target_);
    if (got != static_cast<zip_int64_t>(packed.size())) throw Failure("the finished archive can't be read completely");
    return packed;
}

void ZipWriter::WriteTo(const std::filesystem::path& path) {
    WriteAtomically(path, Finish());
}

void ZipWriter::Fail(std::string_view name) {
    throw Failure(fmt::format("can't pack \"{}\": {}", name, zip_strerror(archive_)));
}

}  // namespace engine
