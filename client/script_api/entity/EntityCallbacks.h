// Callbacks that scripts set for a single creature, and operations that scripts may call after the creature has gone.
// Some of these then throw, others log an error.
//
//     Lua.EntityInterface.Creature_CommandAny(wolf, 120, 5, nil, nil, function() log("done") end)
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/Transform.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class Creature;

class EntityCallbacks {
public:
    using Event = std::function<void()>;

    static void Creature_SetPosition2D(int id, float targetX, float targetZ, bool stopMove);
    static Transform* Creature_GetThisTransform(int id);
    static void Creature_SetAlwaysVisible(int id, bool visibleYes, bool groupState, bool hudCull, bool bestLODYes);
    static void Creature_SetOutfitInVisible(int id, const std::vector<int>& input);
    static void Creature_SetHUDChildProgress(int id, int, float, float, float, bool);  // does nothing
    static bool Creature_IsChatDialogueAvailable(int id);

    static float Creature_Distance2CurrentTarget(int id);  // in metres; -1 if the creature has no target
    // returns the target's handle, or nil if there is no target
    static std::optional<std::string> Creature_CurrentTarget(int id);

    // Gives the creature a command. `update` is called at each update of the command and returns true once it is over.
    static void Creature_CommandAny(int cid, int id, int p, const std::function<bool()>& update, const Event& end,
                                    const Event& complete);
    static void Creature_SetAIStateEventCallback(int id, int index, const std::string& stateName, const Event& onEnter,
                                                 const Event& onLeave, const std::function<bool()>& onPreUpdate);
    // Adds a state to one of the creature's AI state machines. `steps` contains the functions of an AIStateLua under
    // their names there:
    //     {EnterCallback = function(before, args) ... end, SelfUpdateCallback = function() ... end}
    static void Creature_AddAIStateLua(int id, int index, const std::string& stateName, float tickInterval,
                                       const ScriptTable& steps);
    static void Creature_SetTargetSortOrderFunc(int id, int index, int version,
                                                const std::function<int(Creature*)>& func);
    static void SetGetEffectIDFunc(int id, const std::function<int(int)>& func);
    static void SetIsSkillUsable(int id, const std::function<bool(int, int, uint32_t)>& func);

    BOOST_DESCRIBE_CLASS(EntityCallbacks, (),
                         (Creature_SetPosition2D, Creature_GetThisTransform, Creature_SetAlwaysVisible,
                          Creature_SetOutfitInVisible, Creature_SetHUDChildProgress, Creature_IsChatDialogueAvailable,
                          Creature_Distance2CurrentTarget, Creature_CurrentTarget, Creature_CommandAny,
                          Creature_SetAIStateEventCallback, Creature_AddAIStateLua, Creature_SetTargetSortOrderFunc,
                          SetGetEffectIDFunc, SetIsSkillUsable),
                         (), ())
};

}  // namespace client
