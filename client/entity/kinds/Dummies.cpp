#include "client/entity/kinds/Dummies.h"

#include "client/actor/model/Actor.h"
#include "engine/core/Instantiate.h"
#include "engine/physics/Collider.h"

namespace client {

void Dummy::Awake() {
    Creature::Awake();
    _mDummyController = &sceneObject().GetOrAddComponent<CharacterController>();
}
Collider* Dummy::entityCollider3D() const {
    return _mDummyController.get();
}

void DummyCreature::Awake() {
    Creature::Awake();
    mainActionRunner();
    if (!BodyPrefab) return;
    engine::SceneObject& body = Instantiate(*BodyPrefab);
    actor()->SetMainAsset(body);
    body.transform().SetParent(&actor()->modelRoot(), Placement::Local);
}

}  // namespace client
