// What a skill's action looks like: the effect at its caster or in flight, what shows where it lands, and the hit.
//
//     SkillShot shot{.caster = hero.creaturePtr(), .target = wolf.creaturePtr(), .action = &fireball, .world = &world};
//     if (SkillEffectActionPlayer::PlaySkillActionEffect_Impl(shot) == SkillEffectActionPlayer::PlayEffectMoveOK)
//         ...                                                // it flies, and the hit shows when it arrives
#pragma once

#include "client/effects/play/EffectObject.h"
#include "client/entity/casts/SkillControllProtocolData.h"
#include "client/entity/world/EntityLookup.h"

namespace client {

// One effect of an action; some send a volley.
struct SkillShot {
    std::shared_ptr<CreaturePtr> caster = CreaturePtr::emptyptr(), target = CreaturePtr::emptyptr();
    const skillconfig* skill = nullptr;  // none when only a hit was told
    const skillaction* action = nullptr;
    Ref<EntityLookup> world;         // a staged one may end before the shot
    Vec2 point;                      // on the ground
    bool positionOnly = false;       // goes there, whoever is its target
    int hitIndex = 0, hitCount = 0;  // in its volley
    bool playHitReaction = false;
    bool playArrival = true;
    bool mayFaceAhead = true;  // as its caster does, when the action says so
};

class SkillEffectActionPlayer {
public:
    enum PlaySkillActionEffectResult { PlayEffectOK = 0, PlayEffectMoveOK = 1, Error = 2 };

    // All of a cast: its volley, and the hits on its targets.
    static void PlaySkillActionEffect(const SkillControllProtocolData& cast);
    // A hit that the server told, with no cast around it.
    static void PlaySkillActionEffectWithHitEffectAndHitReaction(Creature& attacker, Creature& defender, int actionID,
                                                                 EntityLookup& world);

    static PlaySkillActionEffectResult PlaySkillActionEffect_Impl(const SkillShot& shot);
    // In place, even when the action has a flight.
    static bool PlaySkillActionEffect_NonMovement(const SkillShot& shot);
    static void PlayHitEffectAndHitReactionImmediate_Impl(Creature& target, const skillaction& action,
                                                          const Vec3& position,
                                                          const std::shared_ptr<CreaturePtr>& caster);
    static void PlayHitReaction_Impl(const skillaction& action, Creature& target,
                                     const std::shared_ptr<CreaturePtr>& caster);

    // The list is an effect, or a way to place it and effects to choose from. Nobody may be told as hit or caster.
    // The world knows the ground that some lie on.
    static void PlayCollideEffect(const SharedList<int>& list, const Vec3& position, int effectLODLevel,
                                  const std::shared_ptr<CreaturePtr>& hit, const std::shared_ptr<CreaturePtr>& caster,
                                  EntityLookup* world);

    // For scripts: an effect that flies from one to the other. The callback gets 0 when it arrives and 1 when it gives
    // up. Answers its handle, 0 when nothing flies.
    struct Flight {
        int effectID = 0, LODLevel = 0, hitEffectID = 0;
        std::string movement;
        Vec3 start, end;
        std::shared_ptr<CreaturePtr> source = CreaturePtr::emptyptr(), target = CreaturePtr::emptyptr();
        int groupIndex = 0, groupCount = 0;
        float speed = 0;
        std::function<void(int result)> completed;
    };
    static int PlayEffectMove(const Flight& flight);
};

// Ends a shot where it arrives or gives up, and shows what it does there.
class EffectMovementEventHandlerMMORPG final : public EffectMovementEventHandler {
public:
    using EffectMovementEventHandler::EffectMovementEventHandler;
    using EffectMovementEventHandler::Register;
    void Register(EffectMoveBase& movement, const SkillShot& shot, bool playHitEffectWhenTimout);
    void OnCollision(const Vec3& pos) override;
    void OnTimeout(const Vec3& pos) override;
    void OnDetach() override;

private:
    SkillShot shot_;
    int64_t m_SrcHandle = 0;
    int m_EffectLODLevel = 0;
    bool m_PlayHitEffectWhenTimout = false;
};

}  // namespace client
