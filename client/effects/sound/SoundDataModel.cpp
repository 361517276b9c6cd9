#include "client/effects/sound/SoundDataModel.h"

namespace client {

const AssetData* SoundDataModel::GetAssetData(int id) {
    if (auto found = m_AssetData.find(id); found != m_AssetData.end()) return &found->second;
    const soundconfig* row = m_SoundConfig->Get(id, true);
    if (!row) return nullptr;
    return &(m_AssetData[id] = {.assetBundleName = row->bundleName,
                                .assetName = row->assetName,
                                .soundGroupID = row->soundGroupID,
                                .priority = row->priority,
                                .playWhenDownloaded = row->playWhenDownloaded});
}

}  // namespace client
