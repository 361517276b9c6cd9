/*
 * Creates the root object that survives scene changes and attaches loopers to it; a looper
 * requested before the root exists makes the root first.
 */
#include "client/app/Looper.h"

namespace client {

ManagerRoot& ManagerRoot::Create() {
    SceneObject& object = SceneObject::Create("[Runtime]ManagerRoot");
    object.KeepAcrossScenes();
    _root = &object.transform();
    return object.AddComponent<ManagerRoot>();
}

Looper& Looper::Create() {
    Transform* root = ManagerRoot::GetRoot();
    if (!root) root = &ManagerRoot::Create().transform();
    return root->sceneObject().AddComponent<Looper>();
}

}  // namespace client
