/*
 * Converts the server's file list between its binary form, CSV lines and memory, and finds entries
 * by path. Read checks each path and then builds the list through the constructor, whose Index
 * call refuses duplicates and fills the lookup table. Read and Write must handle the fields in the
 * same order, because the format has no field names. The address in customDownloadURL belongs to
 * memory only and is in none of the written forms.
 */
#include "client/assets/patch/AssetBundleInfo.h"

#include <boost/json.hpp>

#include "client/assets/patch/WWWLoader.h"
#include "client/files/FileHelper.h"
#include "client/files/FileProcessor.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/BinaryReader.h"
#include "engine/json/Json.h"
#include "engine/text/Text.h"

namespace client {
namespace {

// Written after the last entry, so that Read still has something to read there and fails on a list
// that was cut off earlier.
constexpr std::string_view trailer = "\r\nFILEEND";

// Throws if a path in a file list leads out of the bundle folder. Lists are downloaded, and their paths are used to
// write, open and delete files.
void CheckPath(std::string_view path) {
    // Refuses absolute paths, drive letters such as "C:", and zero characters, at which system
    // calls would end the path early. The test for an empty path must come first, since path[0]
    // and substr(1, 1) need a character.
    bool inside =
        !path.empty() && path[0] != '/' && path[0] != '\\' && path.substr(1, 1) != ":" && path.find('\0') == path.npos;
    // Compares whole segments, so "a..b" passes. For "a/../b" the first round sees "a" (start 0,
    // end 1) and the second sees ".." (start 2, end 4), which ends the loop.
    for (size_t start = 0, end = 0; inside && end != path.npos; start = end + 1) {
        end = path.find_first_of("/\\", start);
        inside = path.substr(start, end - start) != "..";
    }
    if (!inside)
        throw FormatError(
            fmt::format("the file list contains \"{}\", which is no path inside the client's folder", path));
}

}  // namespace

const char* NameOf(eFileLocation location) {
    return boost::describe::enum_to_string(location, "?");
}

std::string WritableBundlePath(std::string_view bundle) {
    return JoinInside(GamePath::writableAssetBundlePath, bundle).string();
}

std::string StreamingBundlePath(const std::string& bundle) {
    return JoinPath(GamePath::streamingAssetsAssetBundlePath, GamePath::fileProcessor->ProcessFileName(bundle));
}

AssetBundleInfoPtr AssetBundleInfo::Create(const std::string& path, int version, int svn, const std::string& url) {
    auto info = std::make_shared<AssetBundleInfo>();
    info->filePath = path;
    info->version = version;
    info->svn = svn;
    info->customDownloadURL = url;
    return info;
}

std::string AssetBundleInfo::downloadURL() const {
    return customDownloadURL.empty() ? WWWLoader::parseDownloadURL(*this) : customDownloadURL;
}

std::string AssetBundleInfo::streamingAssetPath() const {
    return StreamingBundlePath(filePath);
}
std::string AssetBundleInfo::writableFilePath() const {
    return WritableBundlePath(filePath);
}
bool AssetBundleInfo::CheckAssetBundlePathValid() const {
    return PathHelper::CheckAssetBundlePathValid(filePath);
}

std::string AssetBundleInfo::ToCSV() const {
    return fmt::format("{},{},{},{},{},{}", filePath, version, crc, fileSize, group, svn);
}

AssetBundleInfo AssetBundleInfo::ReadFromCSV(std::string_view line) {
    std::vector<std::string> fields = Split(line, ',');
    auto number = [&](size_t index) {
        std::optional<int64_t> value = index < fields.size() ? ParseNumber<int64_t>(fields[index]) : std::nullopt;
        if (!value) throw FormatError(fmt::format("field {} of \"{}\" is no number", index, line));
        return *value;
    };
    AssetBundleInfo info;
    info.version = int32_t(number(1));
    info.crc = number(2);
    info.fileSize = number(3);
    info.group = int32_t(number(4));
    info.svn = int32_t(number(5));
    // Done last: the calls above have thrown if a field up to index 5 is missing, so fields[0]
    // exists here.
    info.filePath = std::move(fields[0]);
    return info;
}

AssetBundleInfoList::AssetBundleInfoList(std::string header, std::vector<AssetBundleInfo> entries)
    : header_(std::move(header)), entries_(std::make_shared<std::vector<AssetBundleInfo>>(std::move(entries))) {
    Index();
}

// The keys of lookup_ are views of the filePath strings in entries_, so neither the vector nor
// these strings may change after this. Copies of a list share the vector, which keeps their keys
// valid too. An empty list has topVersion 0.
void AssetBundleInfoList::Index() {
    lookup_.clear();
    lookup_.reserve(entries_->size());
    topVersion_ = 0;
    for (size_t i = 0; i < entries_->size(); ++i) {
        const AssetBundleInfo& entry = (*entries_)[i];
        if (!lookup_.emplace(entry.filePath, i).second)
            throw DuplicateKey(fmt::format("the file list names \"{}\" twice", entry.filePath));
        topVersion_ = std::max(topVersion_, entry.version);
    }
}

AssetBundleInfoList AssetBundleInfoList::Read(ByteView bytes, std::string name) {
    // 29 bytes: 1 for the shortest text, then version, crc, fileSize, group and svn.
    constexpr size_t smallestEntry = 1 + 4 + 8 + 8 + 4 + 4;
    BinaryReader in(bytes, std::move(name));
    std::string header(in.ReadText());
    std::vector<AssetBundleInfo> entries(in.ReadCount(smallestEntry));
    for (AssetBundleInfo& entry : entries) {
        entry.filePath = in.ReadText();
        CheckPath(entry.filePath);
        entry.version = in.Read<int32_t>();
        entry.crc = in.Read<int64_t>();
        entry.fileSize = in.Read<int64_t>();
        entry.group = in.Read<int32_t>();
        entry.svn = in.Read<int32_t>();
    }
    in.ReadText();  // the end mark; reading it proves that the list isn't truncated
    return AssetBundleInfoList(std::move(header), std::move(entries));
}

Bytes AssetBundleInfoList::Write() const {
    BinaryWriter out;
    out.WriteText(header_);
    out.Write<int32_t>(int32_t(entries_->size()));
    for (const AssetBundleInfo& entry : *entries_) {
        out.WriteText(entry.filePath);
        out.Write<int32_t>(entry.version);
        out.Write<int64_t>(entry.crc);
        out.Write<int64_t>(entry.fileSize);
        out.Write<int32_t>(entry.group);
        out.Write<int32_t>(entry.svn);
    }
    out.WriteText(trailer);
    return out.Take();
}

std::string AssetBundleInfoList::ToJson() const {
    return WriteJson(boost::json::value_from(*entries_), JsonStyle::Indented);
}

AssetBundleInfoPtr AssetBundleInfoList::Find(std::string_view path) const {
    auto found = lookup_.find(path);
    // The pointer from At shares ownership of the whole vector, so holding one entry keeps all
    // entries of that list in memory.
    return found == lookup_.end() ? nullptr : At(found->second);
}

// Builds a new list instead of erasing in place, because pointers from Find and At refer to the
// old vector. The paths are returned in reverse order: if "a" is refused before "b", the result is
// "b", "a".
std::vector<std::string> AssetBundleInfoList::RemoveInvalidPaths() {
    std::vector<std::string> invalid;
    std::vector<AssetBundleInfo> valid;
    for (const AssetBundleInfo& entry : *entries_)
        if (entry.CheckAssetBundlePathValid())
            valid.push_back(entry);
        else
            invalid.insert(invalid.begin(), entry.filePath);
    *this = AssetBundleInfoList(std::move(header_), std::move(valid));
    return invalid;
}

}  // namespace client
