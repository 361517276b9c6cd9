// Steps that play and stop sounds. In the whole game, only one sound with `UseGameSharedSound` plays at a time: a new
// one stops the last.

#include "client/action/ActionKind.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/net/eEntityType.h"
#include "client/steps/Steps.h"
#include "engine/core/Leads.h"

namespace client {
namespace {

int& shared() {
    return SoundManager::sGameSharedHandleId;
}
void Stop(int handle) {
    if (SoundManager* sounds = SoundManager::Instance(); sounds && handle > 0) sounds->StopEffect(handle);
}

class PlaySoundEffectAction : public Action {
public:
    ActionVariable<int> SoundID;
    ActionVariable<bool> MaskWithoutPlayer;  // true: only plays if the creature is the local player or its pet
    bool Loop = false;
    int Priority = 0;  // importance of the sound; increased if the creature is the local player or a character preview
    bool UseGameSharedSound = false, removeWhenComplete = false;
    BOOST_DESCRIBE_CLASS(PlaySoundEffectAction, (Action),
                         (SoundID, MaskWithoutPlayer, Loop, Priority, UseGameSharedSound, removeWhenComplete), (), ())

private:
    bool IsOf(int kind) const { return m_Creature && m_Creature->IsEntityOf(kind); }
    bool CountsForMore() const {
        return IsOf(TYPE_MAIN_PLAYER) || (m_Creature && m_Creature->sceneObject().GetComponentInParent<UIActorScene>());
    }
    // Returns whether the creature belongs to a cut-scene or character preview. Those have an entity world of their
    // own.
    bool IsOnStage() const {
        const IEntityWorld* world = m_Creature->entityWorld();
        return world && world != EntityManager::Instance();
    }
    // The local player, its pet and creatures on a stage are heard at full volume, others by their distance. A sound
    // that outlasts its creature stays where the creature was last.
    Loudness HeardLoudness() const {
        if (!m_Creature || CountsForMore() || IsOf(TYPE_PLAYER_PET) || IsOnStage()) return nullptr;
        return [creature = m_Creature->creaturePtr(), place = m_Creature->transform().position()]() mutable {
            if (creature->IsVaild()) place = creature->cachedTransform()->position();
            return SoundManager::Instance()->ShareHeardFrom(place);
        };
    }
    // Forgets the sound of the previous run. It may still be playing, and this run mustn't stop it.
    void OnAwake() override { handle_ = -1; }
    void OnStart() override {
        SoundManager* sounds = SoundManager::Instance();
        if (!sounds || (MaskWithoutPlayer && !IsOf(TYPE_MAIN_PLAYER) && !IsOf(TYPE_PLAYER_PET))) return;
        Loudness loudness = HeardLoudness();
        // Sounds out of earshot are left out, and don't stop the shared one. Looping ones may come nearer.
        if (SoundID >= 1 && !Loop && loudness && loudness() == 0) return;
        if (UseGameSharedSound) Stop(shared());
        if (SoundID < 1) return;
        const int priority = CountsForMore() ? SoundManager::PriorityOfOwn(Priority) : Priority;
        handle_ = sounds->PlayEffect(SoundID, Loop, 0, priority, std::move(loudness));
        if (UseGameSharedSound) shared() = handle_;
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        if (removeWhenComplete) Stop(std::exchange(handle_, -1));
    }
    int handle_ = -1;
};

class StopSoundEffectAction : public Action {
public:
    ActionVariable<int> HandleId;
    bool UseGameSharedSound = false;
    BOOST_DESCRIBE_CLASS(StopSoundEffectAction, (Action), (HandleId, UseGameSharedSound), (), ())

private:
    void OnStart() override { Stop(UseGameSharedSound ? std::exchange(shared(), 0) : HandleId.Get()); }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

}  // namespace

void RegisterSoundSteps() {
    RegisterAction<PlaySoundEffectAction>(ActionType::PlaySoundEffect);
    Leads<PlaySoundEffectAction>("sound", {"SoundID"});
    RegisterAction<StopSoundEffectAction>(ActionType::StopSoundEffect);
}

}  // namespace client
