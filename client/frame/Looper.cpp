#include "client/frame/Looper.h"

namespace client {

ManagerRoot& ManagerRoot::Create() {
    Register<ManagerRoot>("ManagerRoot");
    SceneObject& object = SceneObject::Create("[Runtime]ManagerRoot");
    object.KeepAcrossScenes();
    _root = &object.transform();
    return object.AddComponent<ManagerRoot>();
}

SceneObject& ManagerRoot::GetOrCreate() {
    return _root ? _root->sceneObject() : Create().sceneObject();
}

Looper& Looper::Create() {
    return ManagerRoot::GetOrCreate().AddComponent<Looper>();
}

}  // namespace client
