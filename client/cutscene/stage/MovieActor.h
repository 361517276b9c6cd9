// One figure of a stage, in an entity world of its own: it casts skills that no server knows, and numbers fly from whom
// it hits. Its object has a creature and an action manager, too.
//
//     actor.UseSkill(0, 1203, false, Vec3::zero, &victim, MovieActor::Damage{0, 125});
//     actor.Move(place, ActorAnimationID::walk, 2, [] { ... });
#pragma once

#include "client/action/ActionManager.h"
#include "client/entity/world/EntityLookup.h"

namespace client {

struct skillconfig;

class MovieActor : public EntityLookup {
public:
    // What flies up from the victim.
    struct Damage {
        int kind = 0;  // 1: a critical hit
        float value = 0;
    };
    static constexpr const char* skillDamage_crt_text_prefix = "暴";

    Ref<Creature> mCreature;            // that of its own object when none is set
    Ref<ActionManager> mActionManager;  // the same
    bool IsOnGround = false, AsPlayer = true;
    int SkillID = 0, AnimationtorID = 0;  // of the last skill
    Vec3 MovePosition;
    bool IsMoving = false;

    // It goes on without a target, whose place says where the blow lands.
    void UseSkill(int animatorID, int skillID, bool isMoving, const Vec3& movePosition, SceneObject* target,
                  const std::optional<Damage>& damage);
    void RunCurrentSkillAction(SceneObject& target, const std::optional<Damage>& damage);
    static void ShowFloatText(const Damage& damage, const Creature& creature, const Vec3& direction, int hudRoot);
    static void ShowNumber(int kind, int number, const Creature& creature, int hudRoot);  // plain, straight up
    void Move(const Vec3& target, int animationID, float speed, std::function<void()> onArrival);

    // An action graph that knows where to move.
    void RunBehavior(int behaviorID, const Vec3& moveTo);
    void Fall();  // and cast nothing more, until the next battle
    void Rise();

    Creature* creature() const { return hasJoined_ ? mCreature.get() : nullptr; }
    ActionManager* actionManager() const { return hasFallen_ ? nullptr : mActionManager.get(); }
    int64_t thisHandle() const { return handle_; }
    void SetIsRealWorld(bool flag) { IsRealWorld = flag; }  // its ground is the map's

    // Takes over its creature, which may wake up later than itself.
    void Join();
    void Awake() override;
    void Start() override { Join(); }

    BOOST_DESCRIBE_CLASS(MovieActor, (EntityLookup),
                         (mCreature, mActionManager, IsOnGround, AsPlayer, SkillID, AnimationtorID, IsMoving), (), ())

private:
    void OnBodyPartChanged(AttachmentSlot& slot, bool skeletonChanged);
    static float DamageDelay(skillconfig& skill);

    static inline int64_t globalHandle = 0;  // the last one given out
    int64_t handle_ = 0;
    skillconfig* _mConfig = nullptr;
    bool hasJoined_ = false, hasFallen_ = false;
};

}  // namespace client
