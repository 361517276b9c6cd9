// An object that is loaded when the player comes near: a piece of scenery, an effect or a sound.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"
#include "engine/math/Quat.h"

namespace client {

class RawFile;

struct SceneObjLightMap {
    int lightmapIndex = 0;
    Vec4 lightmapScaleOffset;
    BOOST_DESCRIBE_CLASS(SceneObjLightMap, (), (lightmapIndex, lightmapScaleOffset), (), ())
};

struct SceneObjAudio {
    bool loop = false;
    float volume = 0, minDistance = 0, maxDistance = 0;
    int priority = 0;
    BOOST_DESCRIBE_CLASS(SceneObjAudio, (), (loop, volume, minDistance, maxDistance, priority), (), ())
};

struct SceneObjJson {
    std::optional<SceneObjAudio> audioSourceData;
    BOOST_DESCRIBE_CLASS(SceneObjJson, (), (audioSourceData), (), ())
};

struct SceneObjConfig {
    enum class eJsonDataType { eNone = 0, eJsonData = 1 };

    using LightMapConfig = SceneObjLightMap;
    using AudioSourceData = SceneObjAudio;
    using JsonData = SceneObjJson;

    std::string name;
    std::string prefabName, assetBundleName;
    // true: the effect is only shown while a trigger rectangle that refers to it is active
    bool isTriggerReferenced = false;
    Vec3 position;
    Quat rotation;
    Vec3 scale = Vec3::one;
    OrderedMap<std::string, LightMapConfig> lightMapping;  // by the name of the renderer's object
    std::optional<JsonData> configJsonData;
    Vec3 activeBoundOffset;
    // Radius of the object's bounding sphere in metres; the object is loaded when the sphere comes into view. 0: always
    // present. Sounds store the square of their radius, because CheckIsVisible doesn't square this value.
    float activeBoundRadius = 0;
    int activeLOD = 0;
    BOOST_DESCRIBE_CLASS(SceneObjConfig, (),
                         (name, prefabName, assetBundleName, isTriggerReferenced, position, rotation, scale,
                          lightMapping, configJsonData, activeBoundOffset, activeBoundRadius, activeLOD),
                         (), ())

    void Read(RawFile& file);
    void Write(RawFile& file) const;
    bool CheckIsVisible(const Vec3& pos, float radius) const;
};

}  // namespace client
