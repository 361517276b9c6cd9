// What the download groups weigh, and the packs that are made of groups. Scripts fill the tables; what was downloaded
// stands in the version file.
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

    // Group, version, file count and size, again and again. The first entry of a group stays.
    void InitGroupList(std::span<const int> values);
    int64_t GetGroupSize(int group) const;
    // What is left to download: all of a group, or nothing once any version of it is here.
    int64_t CheckDownloadInGroup(int group) const;

    int64_t GetPackSize(int pack) const;  // -1 for an unknown one
    int64_t CheckDownloadInPack(int pack) const;
    bool CheckDownloadedAll() const;
    // Files downloaded, and files in all. None for an unknown pack.
    std::optional<std::pair<int, int>> GetPackFileCount(int pack) const;
    std::vector<int> GetNeedDownloadGroupInPack(int pack) const;

private:
    std::unordered_map<int, PackInfo::GroupInfo> m_groupListSize;
};

}  // namespace client
