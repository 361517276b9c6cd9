// Component that lets an object carry creatures on behalf of its owner; see CarriedCreatures.h. The carried creatures
// are shown and hidden together with the object.
//
//     hook.Hook(srcActionID, rider, 0, "HP_SADDLE");
//     hook.UnHook("HP_SADDLE", 0, CarriedCreatures::idle);
#pragma once

#include "client/entity/creature/CarriedCreatures.h"
#include "client/entity/creature/CreaturePtr.h"

namespace client {

class CreatureHook : public Component {
public:
    // A request to carry a creature as soon as the attachment point exists.
    struct WaitHook {
        int srcActionID = 0;
        std::shared_ptr<CreaturePtr> dstPtr = CreaturePtr::emptyptr();
        int dstActionID = 0;
    };

    Ref<ICreature> owner;

    // Makes the owner carry `dst` at the point `HP`. Returns false if the owner has no model or no such point, and
    // while this component is disabled.
    bool Hook(int srcActionID, ICreature& dst, int, const std::string& HP) {
        return owner->hasActor() && enabled() && CarriedCreatures::Hook(*owner, srcActionID, dst, HP);
    }
    // Tries to fulfil a request to carry a creature. Returns true if the request is done: the creature is carried, or
    // it no longer exists.
    bool TryHook(const std::string& HP, const WaitHook& waitHook);
    // Releases the creature at the point `HP`. Always returns false.
    bool UnHook(const std::string& HP, int srcActionID, int dstActionID) {
        CarriedCreatures::UnHook(*owner, HP, srcActionID, dstActionID);
        return false;
    }
    void UnHookChild(TransformHook& hook, int dstActionID) { CarriedCreatures::UnHookChild(*owner, hook, dstActionID); }
    void UnHookAll(int srcActionID, int dstActionID) { CarriedCreatures::UnHookAll(*owner, srcActionID, dstActionID); }

    void EnableHook() { SetEnabled(true); }
    void DisableHook() { SetEnabled(false); }
    void OnAttachmentLoaded() {}

    void OnEnable() override { ShowChildren(true); }
    void OnDisable() override { ShowChildren(false); }
    void OnDestroy() override { ShowChildren(true); }

    BOOST_DESCRIBE_CLASS(CreatureHook, (Component), (owner), (), ())

private:
    void ShowChildren(bool visible);
    std::set<int> hidden_;
};

}  // namespace client
