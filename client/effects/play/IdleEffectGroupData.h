// Effects that play all the time on parts of models, in named groups. They join the effect table under numbers of their
// own.
//
//     IdleEffectGroupData::ReadData(effects);                     // once, behind the table's own rows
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
        int lifetime = 0;  // milliseconds, 0 for endless ones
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
    static constexpr int firstID = 2000000000;  // the first effect gets the next one

    static std::vector<IdleEffectGroup> Read(Bytes bytes);
    static Bytes Write(const std::vector<IdleEffectGroup>& groups);

    // Throws for a missing or damaged file. Of a group that stands in it twice the first counts.
    static void ReadData(RawDataIntDictionary<EffectInfo>& effects);
    // None for an unknown group, and for one without any.
    static const std::vector<strIntData>* GetEffectIDs(const std::string& group);
    static const std::vector<int>* GetBackgroundEffectIDs(const std::string& group);

private:
    static inline std::unordered_map<std::string, std::vector<strIntData>> s_Lookup;
    static inline std::unordered_map<std::string, std::vector<int>> s_BackgroundEffectLookup;
};

}  // namespace client
