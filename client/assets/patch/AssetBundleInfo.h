// Describes one file that the content server offers; AssetBundleInfoList is the list of all of them.
//
//     AssetBundleInfoList list = AssetBundleInfoList::Read(bytes, "assetbundleServerInfo.bytes");
//     if (AssetBundleInfoPtr login = list.Find("ui/login.ab")) Download(login->downloadURL());
//
// Pointers to entries stay valid when their list is replaced.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

// Where the current copy of a bundle is.
enum class eFileLocation : uint8_t { eNone = 0, eStreamingAsset = 1, eWritablePath = 2, eRemoteServer = 3 };
BOOST_DESCRIBE_ENUM(eFileLocation, eNone, eStreamingAsset, eWritablePath, eRemoteServer)
const char* NameOf(eFileLocation location);

struct AssetBundleInfo {
    std::string filePath;  // relative to the bundle folder; identifies the file everywhere
    int32_t version = 0;
    int64_t crc = 0;  // CRC-32
    int64_t fileSize = 0;
    int32_t group = 0;
    int32_t svn = 0;
    std::string customDownloadURL;  // if set, replaces the address on the content server

    static std::shared_ptr<const AssetBundleInfo> Create(const std::string& path, int version, int svn,
                                                         const std::string& url);

    const std::string& assetBundleName() const { return filePath; }
    std::string downloadURL() const;
    std::string streamingAssetPath() const;
    std::string writableFilePath() const;
    std::string GetAssetBundleFullPath(eFileLocation location) const {
        return location == eFileLocation::eStreamingAsset ? streamingAssetPath() : writableFilePath();
    }
    bool CheckAssetBundlePathValid() const;

    std::string ToCSV() const;
    static AssetBundleInfo ReadFromCSV(std::string_view line);

    // Sorts by group; within a group the newest version comes first.
    friend bool operator<(const AssetBundleInfo& a, const AssetBundleInfo& b) {
        return a.group != b.group ? a.group < b.group : a.version > b.version;
    }
    bool operator==(const AssetBundleInfo&) const = default;
    BOOST_DESCRIBE_CLASS(AssetBundleInfo, (), (filePath, version, crc, fileSize, group, svn), (), ())
};
using AssetBundleInfoPtr = std::shared_ptr<const AssetBundleInfo>;

class AssetBundleInfoList {
public:
    AssetBundleInfoList() : entries_(std::make_shared<std::vector<AssetBundleInfo>>()) {}
    AssetBundleInfoList(std::string header, std::vector<AssetBundleInfo> entries);

    // Reads a list. Throws if it is truncated, names a file twice or names one outside the bundle folder.
    static AssetBundleInfoList Read(ByteView bytes, std::string name);
    Bytes Write() const;
    // For debugging.
    std::string ToJson() const;

    const std::string& header() const { return header_; }  // free text written by the build tool
    const std::vector<AssetBundleInfo>& entries() const { return *entries_; }
    int topVersion() const { return topVersion_; }
    AssetBundleInfoPtr Find(std::string_view path) const;
    AssetBundleInfoPtr At(size_t index) const { return {entries_, &(*entries_)[index]}; }

    // Removes the entries whose paths can't be part of an address, and returns these paths.
    std::vector<std::string> RemoveInvalidPaths();

private:
    void Index();

    std::string header_;
    std::shared_ptr<std::vector<AssetBundleInfo>> entries_;
    std::unordered_map<std::string_view, size_t> lookup_;
    int topVersion_ = 0;
};

// Return the path of a bundle in the writable folder, or among the files that came with the program. WritableBundlePath
// throws if the name leads out of the folder.
std::string WritableBundlePath(std::string_view bundle);
std::string StreamingBundlePath(const std::string& bundle);

}  // namespace client
