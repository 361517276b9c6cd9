// Components of test scenes.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/math/Vec.h"

namespace client {

// Keeps its object when scenes change.
class NetworkDisplayer : public Component {
public:
    void Awake() override;
    BOOST_DESCRIBE_CLASS(NetworkDisplayer, (Component), (), (), ())
};

// A marker in test scenes. The client doesn't read it.
MARKER(LevelLoadingManager)

// For tests: checks whether a path leads from `srcPos` to `endPos`, makes the local player walk to `endPos`, and lists
// the sprite table.
class RawDataDisplayer : public Component {
public:
    Vec3 srcPos, endPos;
    Ref<SceneObject> mRawDataDict;
    SceneObject* RawDataDict() const { return mRawDataDict.get(); }
    void TestFindPath();
    void TestMovePlayer();
    std::vector<std::string> SpriteData() const;
    BOOST_DESCRIBE_CLASS(RawDataDisplayer, (Component),
                         (srcPos, endPos, mRawDataDict, RawDataDict, TestFindPath, TestMovePlayer, SpriteData), (), ())
};

}  // namespace client
