// Finds the asset of a sound: converts rows of the sound table, once each, into the record that the sound manager uses.
#pragma once

#include "client/common/Containers.h"
#include "client/tables/SceneTables.h"

namespace client {

class ISoundDataModel {
public:
    virtual ~ISoundDataModel() = default;
    // Returns the asset of a sound, or null if the sound is unknown.
    virtual const AssetData* GetAssetData(int id) = 0;
};

class SoundDataModel : public ISoundDataModel {
public:
    SoundDataModel() {
        // the old table must be destroyed first, because scripts find the first table that was created for a URL
        m_SoundConfig = nullptr;
        m_SoundConfig = soundconfig::CreateRawDataIntDictionary();
    }
    const AssetData* GetAssetData(int id) override;

private:
    static inline std::unique_ptr<RawDataIntDictionary<soundconfig>> m_SoundConfig;
    static inline std::unordered_map<int, AssetData> m_AssetData;
};

}  // namespace client
