#include "client/entity/creature/CreatureHook.h"

namespace client {

bool CreatureHook::TryHook(const std::string& HP, const WaitHook& waitHook) {
    ICreature* dst = waitHook.dstPtr ? waitHook.dstPtr->rawObject() : nullptr;
    return !dst || carried_.Hook(*owner, waitHook.srcActionID, *dst, HP);
}

void CreatureHook::ShowChildren(bool visible) {
    for (int id : std::vector<int>(carried_.ids().begin(), carried_.ids().end()))
        if (ICreature * child; ICreature::sLookup().Get(id, child)) child->SetRendererLayerVisible(visible, true);
}

}  // namespace client
