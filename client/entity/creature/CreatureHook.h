// Lets a creature carry others. The points that pull and hold them are `TransformHook`s on nodes of its body, found by
// their nodes' names.
//
//     hook.Hook(srcActionID, rider, 0, "HP_SADDLE");
//     hook.UnHook("HP_SADDLE", 0, CreatureHook::idle);
#pragma once

#include "client/common/components/TransformHook.h"
#include "client/entity/creature/CreaturePtr.h"

namespace client {

class CreatureHook : public Component {
public:
    static constexpr int idle = -1;  // for whom is let go: no action, back to its idle animation

    // One that is to be carried as soon as the point is there.
    struct WaitHook {
        int srcActionID = 0;
        std::shared_ptr<CreaturePtr> dstPtr = CreaturePtr::emptyptr();
        int dstActionID = 0;
    };

    Ref<ICreature> owner;

    // False without a body or such a point, and while disabled. The owner runs `srcActionID` unless it is 0.
    bool Hook(int srcActionID, ICreature& dst, int dstActionID, const std::string& HP);
    // True when there is nothing left to wait for.
    bool TryHook(const std::string& HP, const WaitHook& waitHook);
    // Always false.
    bool UnHook(const std::string& HP, int srcActionID, int dstActionID);
    void UnHookChild(TransformHook& hook, int dstActionID);
    void UnHookAll(int srcActionID, int dstActionID);

    void EnableHook() { SetEnabled(true); }
    void DisableHook() { SetEnabled(false); }
    void OnAttachmentLoaded() {}

    // Those it carries are shown and hidden with it.
    void OnEnable() override { ShowChildren(true); }
    void OnDisable() override { ShowChildren(false); }

    BOOST_DESCRIBE_CLASS(CreatureHook, (Component), (owner), (), ())

private:
    bool Hook_Impl(int srcActionID, ICreature& dst, const std::string& HP);
    // Scripts run between two of them, so one may be gone when its turn comes.
    std::vector<Ref<TransformHook>> Points() const;
    void RunAction(int actionID);
    void ShowChildren(bool visible);

    std::set<int> m_ChildCreatureID;
};

}  // namespace client
