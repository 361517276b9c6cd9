// Named groups of effects that play permanently on parts of models. They are added to the effect table with ids of
// their own.
//
//     IdleEffectGroupData::ReadData(effects);                     // once, after the table's own rows
//     if (const auto* idle = IdleEffectGroupData::GetEffectIDs("FireSword"))
//         for (const strIntData& effect : *idle) Play(effect.ival, effect.sval);     // at that hard point
#pragma once

#include "client/effects/play/EffectInfo.h"

namespace client {

struct IdleEffectGroup {
    struct Background {
        std::string assetbundleName, assetName;
        BOOST_DESCRIBE_CLASS(Background, (), (assetbundleName, assetName), (), ())
    };
    struct Effect : Background {
        std::string HPName;
        int lifetime = 0;  // milliseconds; 0: unlimited
        LODFlagMask LODFlag = LODFlagMask::All;
        BOOST_DESCRIBE_CLASS(Effect, (Background), (HPName, lifetime, LODFlag), (), ())
    };

    std::string name;
    std::vector<Effect> effects;
    std::vector<Background> backgroundEffects;
    BOOST_DESCRIBE_CLASS(IdleEffectGroup, (), (name, effects, backgroundEffects), (), ())
};

class IdleEffectGroupData {
public:
    static constexpr const char* configPath = "config/lookup/idleEffectGroupData.bytes";
    static constexpr int firstID = 2000000000;  // the effects get the ids above this one

    static std::vector<IdleEffectGroup> Read(Bytes bytes);
    static Bytes Write(const std::vector<IdleEffectGroup>& groups);

    // Reads the groups and adds their effects to `effects`. Throws if the file is missing or damaged. If it contains a
    // group twice, the first one is used.
    static void ReadData(RawDataIntDictionary<EffectInfo>& effects);
    // Return the ids of the group's effects, or null if the group is unknown or has none.
    static const std::vector<strIntData>* GetEffectIDs(const std::string& group);
    static const std::vector<int>* GetBackgroundEffectIDs(const std::string& group);

private:
    static inline std::unordered_map<std::string, std::vector<strIntData>> s_Lookup;
    static inline std::unordered_map<std::string, std::vector<int>> s_BackgroundEffectLookup;
};

}  // namespace client
