// Which downloaded files stand in the writable bundle folder, in which version. The table on disk never claims more
// than the disk holds: a file is recorded after it stands in its place, and forgotten before it goes.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"
#include "engine/files/BinaryWriter.h"

namespace client {

struct FileAssetInfo {
    static constexpr int32_t damaged = -1;  // as a version: the file is here, but not as any list has it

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

// Throws for a damaged table; `table` then holds what could be read.
void ReadLocalVersionTable(ByteView bytes, std::string name, LocalVersionTable& table);

// False, with the error in the log, for a damaged file. A missing one is an empty table.
bool LoadLocalVersionFile(const std::string& path, LocalVersionTable& table);
void SaveLocalVersionFile(const std::string& path, const LocalVersionTable& table);

}  // namespace client
