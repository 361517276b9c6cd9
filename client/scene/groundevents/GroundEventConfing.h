// The fog, effects and sounds that a map defines for its ground. Each list is indexed by ground event, a number that
// GridMap returns for a position on the map. Part of the map's JSON data, with these names as keys.
#pragma once

#include "client/Common.h"
#include "engine/math/Color.h"
#include "engine/math/Vec.h"

namespace client {

struct Ground_FogEffectConfig {
    int ID = 0;
    float fogColor_r = 1, fogColor_g = 1, fogColor_b = 1, fogColor_a = 1, startDistance = 0, endDistance = 0;
    Color color() const { return {fogColor_r, fogColor_g, fogColor_b, fogColor_a}; }
    BOOST_DESCRIBE_CLASS(Ground_FogEffectConfig, (),
                         (ID, fogColor_r, fogColor_g, fogColor_b, fogColor_a, startDistance, endDistance), (), ())
};

struct Ground_CameraEffectConfig {
    int ID = 0, effectID = 0;
    Vec3 pos, angle;
    BOOST_DESCRIBE_CLASS(Ground_CameraEffectConfig, (), (ID, effectID, pos, angle), (), ())
};

struct Ground_RunEffectConfig {
    int ID = 0;
    std::vector<int> effectIds;  // animation clips choose one by its index
    BOOST_DESCRIBE_CLASS(Ground_RunEffectConfig, (), (ID, effectIds), (), ())
};

struct Ground_EnvirEffectConfig {
    int ID = 0, effectID = 0;
    BOOST_DESCRIBE_CLASS(Ground_EnvirEffectConfig, (), (ID, effectID), (), ())
};

struct GroundEventConfing {
    std::vector<Ground_FogEffectConfig> _Ground_FogEffectConfig;
    std::vector<Ground_CameraEffectConfig> _Ground_CameraEffectConfig;
    std::vector<Ground_RunEffectConfig> _Ground_RunEffectConfig;
    std::vector<Ground_EnvirEffectConfig> _Ground_EnvirBGMEffectConfig, _Ground_EnvirSoundEffectConfig,
        _Ground_EnvirVoiceEffectConfig;
    BOOST_DESCRIBE_CLASS(GroundEventConfing, (),
                         (_Ground_FogEffectConfig, _Ground_CameraEffectConfig, _Ground_RunEffectConfig,
                          _Ground_EnvirBGMEffectConfig, _Ground_EnvirSoundEffectConfig, _Ground_EnvirVoiceEffectConfig),
                         (), ())
};

}  // namespace client
