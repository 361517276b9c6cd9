#include "client/script_api/entity/EntityCallbacks.h"

#include "client/entity/ai/AIStateLua.h"
#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/EntityWorld.h"
#include "engine/lua/ScriptCall.h"

namespace client {

// ---- position and appearance

void EntityCallbacks::Creature_SetPosition2D(int id, float targetX, float targetZ, bool stopMove) {
    Creature& creature = FindOrThrow(id, "Creature_SetPosition2D object not found");
    if (stopMove) creature.StopMove(true, true);
    creature.transform().SetPosition({targetX, 0, targetZ});
    creature.DetectGround();
}

Transform* EntityCallbacks::Creature_GetThisTransform(int id) {
    return FindOrThrow(id, "Creature_GetThisTransform object not found").thisTransform();
}

void EntityCallbacks::Creature_SetAlwaysVisible(int id, bool visibleYes, bool groupState, bool hudCull,
                                                bool bestLODYes) {
    FindOrThrow(id, "Creature_SetAlwayVisible entity not found or already despawn")
        .SetAlwaysVisible(visibleYes, groupState, hudCull, bestLODYes);
}

void EntityCallbacks::Creature_SetOutfitInVisible(int id, const std::vector<int>& input) {
    if (Creature* creature = FindOrLog(id, "Creature_SetOutfitInVisible unable to find creatue"))
        creature->SetOutfitInVisible(input);
}

void EntityCallbacks::Creature_SetHUDChildProgress(int id, int, float, float, float, bool) {
    FindOrLog(id, "Creature_SetHUDChildProgress object not found");
}

bool EntityCallbacks::Creature_IsChatDialogueAvailable(int id) {
    Creature* creature = FindOrLog(id, "Creature_IsChatAble unable to find creatue");
    return creature && !creature->AskModule(&HUDModule::IsChatDialogue) &&
           !creature->AskModule(&HUDModule::IsChatDialogueCool);
}

// ---- the current target

float EntityCallbacks::Creature_Distance2CurrentTarget(int id) {
    const Creature& creature = FindOrThrow(id, "Creature_Distance2CurrentTarget object not found");
    const Creature* target = creature.CurrentTarget();
    return target ? creature.Distance2D(*target) : -1;
}

std::optional<std::string> EntityCallbacks::Creature_CurrentTarget(int id) {
    const Creature* target = FindOrThrow(id, "Creature_CurrentTarget object not found").CurrentTarget();
    return target ? std::optional(target->stringHandle()) : std::nullopt;
}

// ---- callbacks

void EntityCallbacks::Creature_CommandAny(int cid, int id, int p, const std::function<bool()>& update, const Event& end,
                                          const Event& complete) {
    Creature* creature = FindOrLog(cid, "Creature_CommandAny unable to find creatue");
    if (!creature) return;
    std::function<bool(AnyCommand&)> ask;
    if (update) ask = [update](AnyCommand&) { return update(); };
    creature->CommandAny(id, p, std::move(ask), end, complete);
}

void EntityCallbacks::Creature_SetAIStateEventCallback(int id, int index, const std::string& stateName,
                                                       const Event& onEnter, const Event& onLeave,
                                                       const std::function<bool()>& onPreUpdate) {
    FindOrThrow(id, "Creature_SetAIStateEventCallback object not found")
        .SetAIStateEventCallback(index, stateName, onEnter, onLeave, onPreUpdate);
}

template <class Answer, class... Takes>
static void Bind(std::function<Answer(Takes...)>& step, const ScriptTable& steps, const char* name) {
    step = nullptr;
    if (ScriptFunction function = steps.Function(name))
        step = [function](Takes... arguments) {
            if constexpr (std::is_void_v<Answer>)
                function(arguments...);
            else
                return function.Call<Answer>(arguments...);
        };
}

// Adds a state whose functions are in `steps`. The state may exist already: machines are reused for other creatures,
// whose scripts may have added the same state.
void EntityCallbacks::Creature_AddAIStateLua(int id, int index, const std::string& stateName, float tickInterval,
                                             const ScriptTable& steps) {
    const AIStateManagerGroup* mind = FindOrThrow(id, "Creature_AddAIStateLua object not found").AIState();
    AIStateManager* machine = mind ? mind->GetManager(index) : nullptr;
    if (!machine) throw BadArgument(fmt::format("the creature has no AI machine {}", index));
    auto* state = dynamic_cast<AIStateLua*>(machine->FindState(stateName));
    if (!state) state = &machine->AddState<AIStateLua>(stateName, tickInterval);
    Bind(state->EnterCallback, steps, "EnterCallback");
    Bind(state->LeaveCallback, steps, "LeaveCallback");
    Bind(state->PreconditionCallback, steps, "PreconditionCallback");
    Bind(state->SelfUpdateCallback, steps, "SelfUpdateCallback");
    Bind(state->OnAIMessageCallback, steps, "OnAIMessageCallback");
}

void EntityCallbacks::Creature_SetTargetSortOrderFunc(int id, int index, int version,
                                                      const std::function<int(Creature*)>& func) {
    std::function<int(Creature&)> order;
    if (func) order = [func](Creature& target) { return func(&target); };
    FindOrThrow(id, "Creature_SetTargetSortOrderFunc object not found")
        .SetTargetSortOrderFunc(index, version, std::move(order));
}

void EntityCallbacks::SetGetEffectIDFunc(int id, const std::function<int(int)>& func) {
    FindOrThrow(id, "Creature_SetGetEffectFunc object not found").skills().SetGetEffectIDFunc(func);
}

void EntityCallbacks::SetIsSkillUsable(int id, const std::function<bool(int, int, uint32_t)>& func) {
    FindOrThrow(id, "Creature_SetIsSkillUsable object not found").skills().SetIsSkillUsable(func);
}

}  // namespace client
