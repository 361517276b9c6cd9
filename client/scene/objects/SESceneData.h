// What a map's editor knows of it: rectangles that trigger something, and the objects that come and go around the
// player.
//
//     SESceneData data = SESceneData::LoadFromBytes(*bundle->Load<TextAsset>("scene_data"));
#pragma once

#include "client/scene/objects/SceneObjConfig.h"
#include "engine/files/Bytes.h"

namespace engine {
class TextAsset;
}

namespace client {

struct SEWayPointEdgeData {
    int type = 0, nextID = 0, distance = 0;
    BOOST_DESCRIBE_CLASS(SEWayPointEdgeData, (), (type, nextID, distance), (), ())
};

struct SEWayPointData {
    int id = 0;
    std::vector<SEWayPointEdgeData> edges;
    BOOST_DESCRIBE_CLASS(SEWayPointData, (), (id, edges), (), ())
};

struct SETriggerRectData {
    enum Tag { Obstacle = 1, Event = 2, AttributeArea = 5, EventAndAttributeArea = 6 };

    int id = 0;
    std::string name;
    int tag = 0;
    float left = 0, bottom = 0, right = 0, top = 0;  // x and z
    std::vector<std::string> args;                   // names of effects that show while it is active
    BOOST_DESCRIBE_CLASS(SETriggerRectData, (), (id, name, tag, left, bottom, right, top, args), (), ())
};

class SESceneData {
public:
    static inline int FileVersion = 0;

    int sceneID = 0;
    std::string sceneName;
    float gridUnit = 1;
    int maxTriggerID = 0;
    OrderedMap<int, SEWayPointData> wayPoints;
    OrderedMap<int, SETriggerRectData> triggetRects;
    std::vector<SceneObjConfig> SceneEffectList, SceneChunkList, SceneAudioList;
    std::string clientTriggerAssetbundleName, selectiveObstacleAssetbundleName;
    BOOST_DESCRIBE_CLASS(SESceneData, (),
                         (sceneID, sceneName, gridUnit, maxTriggerID, wayPoints, triggetRects, SceneEffectList,
                          SceneChunkList, SceneAudioList, clientTriggerAssetbundleName,
                          selectiveObstacleAssetbundleName),
                         (), ())

    // A file of another version gives the defaults, with an error in the log. Damaged ones throw.
    static SESceneData LoadFromBytes(const TextAsset& asset);
    void Read(RawFile& file);
    void Write(RawFile& file) const;
    // Leaves room for a new trigger above the present ones.
    Bytes Save();
};

}  // namespace client
