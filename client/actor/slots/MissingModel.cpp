// What stands in for a piece of a model that can't be loaded: a capsule, and plain red.
#include "client/actor/slots/AttachmentSlotAssetLoader.h"
#include "engine/animation/Animator.h"
#include "engine/render/ShapeObject.h"

namespace client {

SceneObject* AttachmentSlotModelLoader::Substitute() {
    SceneObject& capsule = CreateShape(ShapeKind::Capsule);
    capsule.AddComponent<Animator>();
    AttachmentBehavior& model = capsule.AddComponent<AttachmentBehavior>([&](AttachmentBehavior& each) {
        each.RendererArray = {capsule.GetComponent<Renderer>()};
        each.isStandIn = true;
    });
    model.Prepare();
    return &capsule;
}

Strong<Material> AttachmentSlotMaterialLoader::Substitute() {
    Strong<Material> red = MakeAsset<Material>(Shader::Find("Custom/Common/Color"));
    red->SetColor("_Color", {1, 0, 0, 1});
    return red;
}

}  // namespace client
