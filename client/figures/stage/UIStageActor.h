// A figure on a stage of its own, without an entity behind it.
//
//     one.Init(0, parent, nullptr, 1001, {}, 1, ActorAnimationID::idle, {});
//     one.CreatActor();                      // and RefreshData for another one; -1 takes it away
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
    // Its number when the object is its own, else -1.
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

// Shows the canvases below it through a camera.
class UIActorUIStage : public Component {
public:
    Ref<Camera> mCamera;
    void Init(Camera* camera, const Vec3& pos);
    void CaculateScreenPoint() {}  // older scripts still call it
    BOOST_DESCRIBE_CLASS(UIActorUIStage, (Component), (mCamera, Init, CaculateScreenPoint), (), ())
};

}  // namespace client
