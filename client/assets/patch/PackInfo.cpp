/*
 * Works out what is still to be downloaded from the group table, the packs and the version file. A
 * group counts all or nothing, by its recorded version, whereas a pack subtracts its recorded
 * bytes from its size. InitGroupList has to come first, because a group that isn't in the table
 * has size 0 and so never counts as needed.
 */
#include "client/assets/patch/PackInfo.h"

#include "client/frame/config/AppDataModel.h"
#include "engine/core/Log.h"

namespace client {

void PackInfoTable::InitGroupList(std::span<const int> values) {
    if (values.empty()) return LogError("group list == null");
    // The values 7, 2, 10, 5000 become group 7 with version 2, 10 files and 5000 bytes. Fewer than
    // four values at the end are ignored.
    for (; values.size() >= 4; values = values.subspan(4))
        m_groupListSize.try_emplace(values[0], PackInfo::GroupInfo{values[3], values[1], values[2]});
}

int64_t PackInfoTable::GetGroupSize(int group) const {
    auto found = m_groupListSize.find(group);
    return found == m_groupListSize.end() ? 0 : found->second.size;
}

int64_t PackInfoTable::CheckDownloadInGroup(int group) const {
    return AppDataModel::GetGroupVersion(group) != 0 ? 0 : GetGroupSize(group);
}

int64_t PackInfoTable::GetPackSize(int pack) const {
    auto found = packs.find(pack);
    return found == packs.end() ? -1 : found->second.size;
}

int64_t PackInfoTable::CheckDownloadInPack(int pack) const {
    // With size 500 and 200 recorded, 300 remain; with 600 recorded, the result is 0 instead of
    // -100.
    return std::max<int64_t>(0, GetPackSize(pack) - AppDataModel::GetVersionJsonByKey(AppDataModel::PKG_DONWLOAD_SIZE +
                                                                                      std::to_string(pack)));
}

bool PackInfoTable::CheckDownloadedAll() const {
    return std::all_of(packs.begin(), packs.end(), [&](auto& pack) { return CheckDownloadInPack(pack.first) == 0; });
}

std::optional<std::pair<int, int>> PackInfoTable::GetPackFileCount(int pack) const {
    auto found = packs.find(pack);
    if (found == packs.end()) return std::nullopt;
    return std::pair(AppDataModel::GetVersionJsonByKey(AppDataModel::PKG_DONWLOAD_FILECOUNT + std::to_string(pack)),
                     found->second.fileCount());
}

std::vector<int> PackInfoTable::GetNeedDownloadGroupInPack(int pack) const {
    std::vector<int> groups;
    auto found = packs.find(pack);
    if (found == packs.end()) {
        LogError("packid ={}is not usesd", pack);
        return groups;
    }
    // The sizes come from the group table, not from the pack's own `info`.
    for (auto& [group, info] : found->second.groupInfo)
        if (CheckDownloadInGroup(group) > 0) groups.push_back(group);
    return groups;
}

}  // namespace client
