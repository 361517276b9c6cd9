// Objects of a map that a trigger or an action activates for a while, by their index:
//
//     {"name": "Fireworks", "active": false, "components": {"DynamicObjBase": {"_index": 3, "_removeTime": 5}}}
//     MapManager::Instance().SetTriggerObjActive(3, true);
//
// After `_removeTime` seconds the object destroys its children.
#pragma once

#include "client/Common.h"
#include "client/scene/objects/ISceneObj.h"
#include "engine/core/SceneObject.h"

namespace client {

class DynamicObjBase : public Component, public ISceneObj {
public:
    int _index = -1;  // 1 or higher; objects with other values can't be found
    float _removeTime = 0;

    void SetObjActive(bool active) override;
    bool IsObjActive() const override { return sceneObject().activeSelf(); }
    void DestroyObj() override;
    // Whether it has appeared for a while, like fireworks. It can't appear again, but a new instance can.
    bool isOver() const { return wasHidden_ && !_activeObj; }

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(DynamicObjBase, (Component), (_index, _removeTime, SetObjActive), (), ())

private:
    float _passTime = 0;
    bool _activeObj = false;
    bool wasHidden_ = false;  // from the beginning, until it was activated; scenery that is merely out of sight isn't
};

// Plays and stops the animation on its object, instead of activating and deactivating the object.
class SceneAnimationObj : public DynamicObjBase {
public:
    void SetObjActive(bool active) override;
    bool IsObjActive() const override;
    void DestroyObj() override { Destroy(*this); }
    void Test() { SetObjActive(true); }

    BOOST_DESCRIBE_CLASS(SceneAnimationObj, (DynamicObjBase), (Test), (), ())
};

}  // namespace client
