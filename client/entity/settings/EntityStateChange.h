// Describes as data how a creature reacts to changes of its state bits: each change runs a short list of operations.
//
//     handler.OnStateChange(creature, newFlags, oldFlags, common);
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class ICreature;
struct EntityCommonConfig;

// The opcode, then its arguments:
//   0 flag, trigger                    sets the animation flag; trigger 1 fires it
//   1 pose, trigger, [priority]        sets the pose; with a priority, adds it to the creature's stack of poses
//   1 -1                               returns to the pose with the highest priority on the stack
//   2 animation, leave, speed in %     runs the animation
struct EntityOperation {
    enum OPCODE { nFlagID = 0, nPoseID = 1, nStateID = 2 };
    std::vector<int> args;

    // `common` contains the height offsets of poses. An operation with too few arguments is logged and skipped.
    void Run(ICreature& creature, EntityCommonConfig& common) const;
    BOOST_DESCRIBE_CLASS(EntityOperation, (), (args), (), ())
};

struct EntityBooleanOperation {
    std::vector<int> delay;  // seconds before `onFalseAction` runs: one value, or the limits of a random one
    std::vector<EntityOperation> onTrueAction, onFalseAction;

    void OnTrue(ICreature& creature, EntityCommonConfig& common) const;
    void OnFalse(ICreature& creature, EntityCommonConfig& common) const;
    BOOST_DESCRIBE_CLASS(EntityBooleanOperation, (), (delay, onTrueAction, onFalseAction), (), ())
};

struct EntityMaskOperation : EntityBooleanOperation {
    int mask = 0;
    // Runs `onTrueAction` when any bit of the mask becomes set, and `onFalseAction` when the last of them is cleared.
    void OnStateChange(ICreature& creature, int newFlags, int oldFlags, EntityCommonConfig& common) const;
    BOOST_DESCRIBE_CLASS(EntityMaskOperation, (EntityBooleanOperation), (mask), (), ())
};

struct EntityStateChangeHandler {
    std::map<int, std::vector<EntityMaskOperation>> operations;  // by kind of entity

    // Reads `operations` from JSON. The text contains nothing else.
    static EntityStateChangeHandler FromJson(std::string_view text);
    void OnStateChange(ICreature& creature, int newFlags, int oldFlags, EntityCommonConfig& common) const;
};

}  // namespace client
