// A character preview with its own position, consisting of an Actor without an entity.
//
//     one.Init(0, parent, nullptr, 1001, {}, 1, ActorAnimationID::idle, {});
//     one.CreatActor();                      // RefreshData changes the model; -1 removes it
#pragma once

#include "client/actor/model/Actor.h"
#include "engine/render/Camera.h"

namespace client {

class FollowCamera;

class UIStageActor : public Component {
public:
    void Init(int index, Transform* parent, FollowCamera* mFollowCamera, int modelID, const Vec3& pos, float scale,
              int animationID, const Quat& rotation);
    void RefreshData(int modelID, float scale, int animationID);
    void CreatActor();
    void LoadAttachment(int part, int partid);
    // Returns the preview's index if `instanceId` is the id of its scene object, otherwise -1.
    int CheckActor(int instanceId) const { return instanceId == sceneObject().instanceId() ? _index : -1; }
    Actor* actor() const { return _actor.get(); }

    BOOST_DESCRIBE_CLASS(UIStageActor, (Component), (Init, RefreshData, CreatActor, LoadAttachment, CheckActor), (), ())

private:
    void OnBodyLoaded();

    Ref<Transform> actor_root, _parent_root;
    Ref<Actor> _actor;
    int _index = 0, _modelID = -1, _animationID = -1, _lastmodelID = -1;
    Vec3 _pos;
    Quat _rotation;
    float _scale = 1;
};

// Renders the canvases below it with a camera.
class UIActorUIStage : public Component {
public:
    Ref<Camera> mCamera;
    void Init(Camera* camera, const Vec3& pos);
    void CaculateScreenPoint() {}  // does nothing; still called by older scripts
    BOOST_DESCRIBE_CLASS(UIActorUIStage, (Component), (mCamera, Init, CaculateScreenPoint), (), ())
};

}  // namespace client
