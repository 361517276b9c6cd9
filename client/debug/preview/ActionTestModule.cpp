#include "client/debug/preview/ActionTestModule.h"

#include "engine/core/Transform.h"

namespace client {

bool ActionTestModule::FindNodeTest::FindNode(const std::string& name, Transform*& node, bool, bool) {
    node = nullptr;
    if (!boneTarget) return false;
    for (Transform* each : boneTarget->sceneObject().GetComponentsInChildren<Transform>())
        if (!node && each->name() == name) node = each;
    return node != nullptr;
}

}  // namespace client
