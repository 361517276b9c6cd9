#include "client/actor/model/PoseHeightOffset.h"

namespace client {

PoseHeightOffset PoseHeightOffsetScriptableObject::Named(const std::string& name) {
    for (const PoseHeightOffset& each : named_)
        if (each && each->name() == name) return each;
    static const PoseHeightOffset fallback = [] {
        PoseHeightOffset made = MakeAsset<PoseHeightOffsetScriptableObject>();
        made->SetName("__fallback__");
        made->billboardOffset = 0.7f;
        return made;
    }();
    return fallback;
}

}  // namespace client
