// Plays the effects of a skill action: at the caster or as a projectile, at the destination, and on the creatures hit.
//
//     SkillShot shot{.caster = hero.creaturePtr(), .target = wolf.creaturePtr(), .action = &fireball, .world = &world};
//     if (SkillEffectActionPlayer::PlaySkillActionEffect_Impl(shot) == SkillEffectActionPlayer::PlayEffectMoveOK)
//         ...                                                // a projectile; the hit is shown when it arrives
#pragma once

#include "client/effects/play/EffectObject.h"
#include "client/entity/casts/SkillControllProtocolData.h"
#include "client/entity/world/EntityLookup.h"

namespace client {

// One effect of a skill action. An action can have several, which form a volley.
struct SkillShot {
    std::shared_ptr<CreaturePtr> caster = CreaturePtr::emptyptr(), target = CreaturePtr::emptyptr();
    const skillconfig* skill = nullptr;  // null if only a hit was reported
    const skillaction* action = nullptr;
    Ref<EntityLookup> world;         // world of the creatures; may be destroyed before the effect ends
    Vec2 point;                      // target position on the ground
    bool positionOnly = false;       // aims at the point, even if there is a target
    int hitIndex = 0, hitCount = 0;  // the effect's index in its volley, and the size of the volley
    bool playHitReaction = false;
    bool playArrival = true;
    bool mayFaceAhead = true;  // whether the action may turn the effect in the caster's direction
};

class SkillEffectActionPlayer {
public:
    enum PlaySkillActionEffectResult { PlayEffectOK = 0, PlayEffectMoveOK = 1, Error = 2 };

    // Plays all effects of a cast, including the hits on its targets.
    static void PlaySkillActionEffect(const SkillControllProtocolData& cast);
    // Plays a hit that was reported without a cast.
    static void PlaySkillActionEffectWithHitEffectAndHitReaction(Creature& attacker, Creature& defender, int actionID,
                                                                 EntityLookup& world);

    static PlaySkillActionEffectResult PlaySkillActionEffect_Impl(const SkillShot& shot);
    // Plays the effect in place, even if the action has a projectile.
    static bool PlaySkillActionEffect_NonMovement(const SkillShot& shot);
    static void PlayHitEffectAndHitReactionImmediate_Impl(Creature& target, const skillaction& action,
                                                          const Vec3& position,
                                                          const std::shared_ptr<CreaturePtr>& caster);
    static void PlayHitReaction_Impl(const skillaction& action, Creature& target,
                                     const std::shared_ptr<CreaturePtr>& caster);

    // Plays the effect of a hit or an arrival at `position`. `list` contains either one effect id, or a placement
    // followed by several ids, of which a random one is played. `hit` and `caster` may be null. `world` is needed for
    // effects on the ground.
    static void PlayCollideEffect(const SharedList<int>& list, const Vec3& position, int effectLODLevel,
                                  const std::shared_ptr<CreaturePtr>& hit, const std::shared_ptr<CreaturePtr>& caster,
                                  EntityLookup* world);

    // For scripts: plays an effect that flies from `source` to `target`. `completed` receives 0 on arrival and 1 on
    // timeout. Returns the effect's handle, or 0 if it can't be played.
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

// Ends a projectile when it arrives or times out, and plays the effects at that place.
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
