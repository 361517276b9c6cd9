// Steps that play and stop sounds. A sound can be marked as shared by the whole game: the next shared sound stops it.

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
    ActionVariable<bool> MaskWithoutPlayer;  // only plays for the local player and its pet
    bool Loop = false;
    int Priority = 0;  // raised for the local player and for character previews
    bool UseGameSharedSound = false, removeWhenComplete = false;
    BOOST_DESCRIBE_CLASS(PlaySoundEffectAction, (Action),
                         (SoundID, MaskWithoutPlayer, Loop, Priority, UseGameSharedSound, removeWhenComplete), (), ())

private:
    bool IsOf(int kind) const { return m_Creature && m_Creature->IsEntityOf(kind); }
    bool CountsForMore() const {
        return IsOf(TYPE_MAIN_PLAYER) || (m_Creature && m_Creature->sceneObject().GetComponentInParent<UIActorScene>());
    }
    // Creatures of cut-scenes and character previews have an entity world of their own, wherever the player is.
    bool IsOnStage() const {
        const IEntityWorld* world = m_Creature->entityWorld();
        return world && world != EntityManager::Instance();
    }
    // The local player, its pet and creatures on a stage are heard at full volume, others by their distance.
    float Loudness(const SoundManager& sounds) const {
        const bool isFull = !m_Creature || CountsForMore() || IsOf(TYPE_PLAYER_PET) || IsOnStage();
        return isFull ? 1 : sounds.ShareHeardFrom(m_Creature->transform().position());
    }
    // The previous run's sound may still be playing and isn't stopped by this one.
    void OnAwake() override { handle_ = -1; }
    void OnStart() override {
        SoundManager* sounds = SoundManager::Instance();
        if (!sounds || (MaskWithoutPlayer && !IsOf(TYPE_MAIN_PLAYER) && !IsOf(TYPE_PLAYER_PET))) return;
        const float loudness = Loudness(*sounds);
        if (loudness == 0) return;
        if (UseGameSharedSound) Stop(shared());
        if (SoundID < 1) return;
        const int priority = CountsForMore() ? SoundManager::PriorityOfOwn(Priority) : Priority;
        handle_ = sounds->PlayEffect(SoundID, Loop, 0, priority, loudness);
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
