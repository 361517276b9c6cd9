// Where sounds lie: the rows of the sound table, each turned once into the record that the sound manager asks for.
#pragma once

#include "client/common/Containers.h"
#include "client/tables/SceneTables.h"

namespace client {

class ISoundDataModel {
public:
    virtual ~ISoundDataModel() = default;
    // None for an unknown sound.
    virtual const AssetData* GetAssetData(int id) = 0;
};

class SoundDataModel : public ISoundDataModel {
public:
    SoundDataModel() {
        m_SoundConfig = nullptr;  // scripts reach the first table of an address, which has to be the new one
        m_SoundConfig = soundconfig::CreateRawDataIntDictionary();
    }
    const AssetData* GetAssetData(int id) override;

private:
    static inline std::unique_ptr<RawDataIntDictionary<soundconfig>> m_SoundConfig;
    static inline std::unordered_map<int, AssetData> m_AssetData;
};

}  // namespace client
