// The sizes of download groups, and packs that consist of several groups. Scripts fill these tables. What has been
// downloaded is recorded in the version file.
#pragma once

#include "client/Common.h"

namespace client {

struct PackInfo {
    struct GroupInfo {
        int64_t size = 0;
        int version = 0;
        int fileCount = 0;
    };
    int64_t size = 0;
    std::map<int, GroupInfo> groupInfo;

    int fileCount() const {
        int count = 0;
        for (auto& [id, group] : groupInfo) count += group.fileCount;
        return count;
    }
};

class PackInfoTable {
public:
    std::unordered_map<int, PackInfo> packs;

    // Adds groups to the table. `values` contains the id, version, file count and size of each. If a group occurs
    // twice, its first entry is used.
    void InitGroupList(std::span<const int> values);
    int64_t GetGroupSize(int group) const;
    // Returns the remaining bytes: the size of the whole group, or 0 if any version of it has been downloaded.
    int64_t CheckDownloadInGroup(int group) const;

    int64_t GetPackSize(int pack) const;  // -1 if the pack is unknown
    int64_t CheckDownloadInPack(int pack) const;
    bool CheckDownloadedAll() const;
    // Returns the number of downloaded files and of all files; nothing if the pack is unknown.
    std::optional<std::pair<int, int>> GetPackFileCount(int pack) const;
    std::vector<int> GetNeedDownloadGroupInPack(int pack) const;

private:
    std::unordered_map<int, PackInfo::GroupInfo> m_groupListSize;
};

}  // namespace client
