#include "client/entity/settings/EntityStateChange.h"

#include "client/entity/creature/ICreature.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "engine/core/Log.h"
#include "engine/json/Records.h"

namespace client {

void EntityOperation::Run(ICreature& creature, EntityCommonConfig& common) const {
    if (!creature.hasActor() || args.empty()) return;
    auto has = [&](size_t count) {
        if (args.size() < count) LogError("entity operation {}: {} of {} values", args[0], args.size(), count);
        return args.size() >= count;
    };
    switch (args[0]) {
        case nFlagID:
            if (!has(3)) return;
            creature.SetAnimatorFlag(args[1]);
            if (args[2] == 1) creature.SetAnimationTrigger();
            return;
        case nPoseID: {
            if (!has(2)) return;
            if (args[1] < 0) return creature.SetAnimatorHighestPriorityPose(true);
            if (!has(3)) return;
            bool trigger = args[2] == 1;
            if (args.size() > 3 && args[3] >= 1)
                creature.PushAnimatorPose(args[1], args[3], common.GetPoseConfig(args[1]).poseHeightOffset, trigger);
            else
                creature.SetAnimatorPose(args[1], trigger);
            return;
        }
        case nStateID:
            if (has(4)) creature.RunAnimator(args[1], args[2] == 1, args[3] * 0.01f);
            return;
    }
}

void EntityBooleanOperation::OnTrue(ICreature& creature, EntityCommonConfig& common) const {
    for (const EntityOperation& operation : onTrueAction) operation.Run(creature, common);
}

void EntityBooleanOperation::OnFalse(ICreature& creature, EntityCommonConfig& common) const {
    for (const EntityOperation& operation : onFalseAction) operation.Run(creature, common);
}

void EntityMaskOperation::OnStateChange(ICreature& creature, int newFlags, int oldFlags,
                                        EntityCommonConfig& common) const {
    bool now = newFlags & mask, before = oldFlags & mask;
    if (now && !before) OnTrue(creature, common);
    if (!now && before) OnFalse(creature, common);
}

EntityStateChangeHandler EntityStateChangeHandler::FromJson(std::string_view text) {
    return {ReadJson<std::map<int, std::vector<EntityMaskOperation>>>(text, "entity state changes")};
}

void EntityStateChangeHandler::OnStateChange(ICreature& creature, int newFlags, int oldFlags,
                                             EntityCommonConfig& common) const {
    auto found = operations.find(creature.entityType());
    if (found == operations.end()) return;
    for (const EntityMaskOperation& operation : found->second)
        operation.OnStateChange(creature, newFlags, oldFlags, common);
}

}  // namespace client
