#include "client/figures/stage/UIStageActor.h"

#include "client/frame/config/SceneDefault.h"
#include "client/ui/models/FollowCamera.h"
#include "engine/ui/Canvas.h"

namespace client {

void UIStageActor::Init(int index, Transform* parent, FollowCamera*, int modelID, const Vec3& pos, float scale,
                        int animationID, const Quat& rotation) {
    _index = index;
    _parent_root = parent;
    _modelID = modelID;
    _pos = pos;
    _scale = scale;
    _animationID = animationID;
    _rotation = rotation;
}
void UIStageActor::RefreshData(int modelID, float scale, int animationID) {
    _modelID = modelID;
    _scale = scale;
    _animationID = animationID;
    CreatActor();
}

void UIStageActor::CreatActor() {
    if (!actor_root) {
        SceneObject& holder = SceneObject::Create(fmt::format("ActorTransform_{}", _index));
        holder.transform().SetParent(_parent_root.get());
        actor_root = &holder.transform();
    }
    if (_modelID == std::exchange(_lastmodelID, _modelID)) return;
    if (_modelID == -1) {
        DestroyImmediate(actor_root->sceneObject());
        return;
    }
    _actor = &actor_root->sceneObject().GetOrAddComponent<Actor>();
    _actor->SetBodyLoadCallback(
        [self = Ref(this)](AttachmentSlot&, bool) {
            if (self) self->OnBodyLoaded();
        },
        nullptr);
    _actor->LoadMainAsset(_modelID);
}

void UIStageActor::OnBodyLoaded() {
    if (!_actor) return;
    if (_animationID > 0) _actor->SetAnimator(_animationID, false);
    _actor->SetRendererLayer(SceneDefault::LAYER_3DGUI);
    actor_root->SetLocal(_pos, _rotation, actor_root->localScale());
    _actor->transform().SetLocalScale(Vec3::one * _scale);
}

void UIStageActor::LoadAttachment(int part, int partid) {
    if (_actor) _actor->LoadAttachment(eBodyParts(part), partid);
}

void UIActorUIStage::Init(Camera* camera, const Vec3&) {
    mCamera = camera;
    for (Canvas* canvas : sceneObject().GetComponentsInChildren<Canvas>()) {
        canvas->SetCamera(camera);
        canvas->SetSortingLayerName("UIBottom");
    }
}

}  // namespace client
