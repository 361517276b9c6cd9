// The table of downloaded files in the writable bundle folder, with their versions. The table on disk never contains a
// file that isn't there: an entry is added after the file has been moved to its final path, and removed before the file
// is deleted.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"
#include "engine/files/BinaryWriter.h"

namespace client {

struct FileAssetInfo {
    // recorded instead of the version if the file's contents are damaged or unknown
    static constexpr int32_t damaged = -1;

    int32_t version = 0;
    int32_t group = 0;
    static const FileAssetInfo empty;

    void Write(BinaryWriter& out) const {
        out.Write<int32_t>(version);
        out.Write<int32_t>(group);
    }
    bool operator==(const FileAssetInfo&) const = default;
    BOOST_DESCRIBE_CLASS(FileAssetInfo, (), (version, group), (), ())
};
inline constexpr FileAssetInfo FileAssetInfo::empty{};

using LocalVersionTable = OrderedMap<std::string, FileAssetInfo>;

// Fills `table` from the contents of its file. Throws if they are damaged; `table` then contains the entries read so
// far.
void ReadLocalVersionTable(ByteView bytes, std::string name, LocalVersionTable& table);

// Reads the table from a file. Returns false and logs the error if the file is damaged. If it doesn't exist, the table
// is empty.
bool LoadLocalVersionFile(const std::string& path, LocalVersionTable& table);
void SaveLocalVersionFile(const std::string& path, const LocalVersionTable& table);

}  // namespace client
