/*
 * Fulfils waiting requests to carry a creature, and hides or shows the carried creatures by their
 * remembered ids.
 */
#include "client/entity/creature/CreatureHook.h"

namespace client {

bool CreatureHook::TryHook(const std::string& HP, const WaitHook& waitHook) {
    ICreature* dst = waitHook.dstPtr ? waitHook.dstPtr->rawObject() : nullptr;
    return !dst || CarriedCreatures::Hook(*owner, waitHook.srcActionID, *dst, HP);
}

// Showing takes the ids out of hidden_, so a second show does nothing. Because ids are looked up
// again, a creature that has gone meanwhile is skipped.
void CreatureHook::ShowChildren(bool visible) {
    if (!visible && owner) hidden_ = CarriedCreatures::Ids(*owner);
    for (int id : visible ? std::exchange(hidden_, {}) : hidden_)
        if (ICreature * child; ICreature::sLookup().Get(id, child)) child->SetRendererLayerVisible(visible, true);
}

}  // namespace client
