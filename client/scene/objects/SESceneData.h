// The data of a map that its editor creates in addition to the scene: way points, trigger rectangles, and objects that
// are loaded when the player comes near.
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
    float left = 0, bottom = 0, right = 0, top = 0;  // in metres: left and right along x, bottom and top along z
    // names of the effects that are shown while the rectangle is active
    std::vector<std::string> args;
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

    // Reads the data of a map. Throws if it is damaged. Another file version is logged and gives default values.
    static SESceneData LoadFromBytes(const TextAsset& asset);
    void Read(RawFile& file);
    void Write(RawFile& file) const;
    // Returns the data in the file's format. Also sets maxTriggerID to the next free id.
    Bytes Save();
};

}  // namespace client
