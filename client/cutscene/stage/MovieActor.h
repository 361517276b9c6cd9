// A creature of a stage, in an entity world of its own. It casts skills without the server, and damage numbers appear
// above its targets. Its object also needs a Creature and an ActionManager.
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
    // The number that is displayed above the target.
    struct Damage {
        int kind = 0;  // kind of floating text, see HUDHelpers; 1: a critical hit
        float value = 0;
    };
    static constexpr const char* skillDamage_crt_text_prefix = "暴";

    Ref<Creature> mCreature;            // if not set, the creature on the same object
    Ref<ActionManager> mActionManager;  // if not set, the action manager on the same object
    bool IsOnGround = false, AsPlayer = true;
    int SkillID = 0, AnimationtorID = 0;  // ids of the latest skill and its animation
    Vec3 MovePosition;
    bool IsMoving = false;

    // Casts a skill on the target. Without a target, only the skill's action graph runs.
    void UseSkill(int animatorID, int skillID, bool isMoving, const Vec3& movePosition, SceneObject* target,
                  const std::optional<Damage>& damage);
    void RunCurrentSkillAction(SceneObject& target, const std::optional<Damage>& damage);
    static void ShowFloatText(const Damage& damage, const Creature& creature, const Vec3& direction, int hudRoot);
    // Shows a damage number above the creature. Unlike the numbers of ShowFloatText, it doesn't drift in a direction.
    static void ShowNumber(int kind, int number, const Creature& creature, int hudRoot);
    void Move(const Vec3& target, int animationID, float speed, std::function<void()> onArrival);

    // Runs an action graph with `moveTo` as its destination.
    void RunBehavior(int behaviorID, const Vec3& moveTo);
    void Fall();  // stops the creature's action and prevents further skills until Rise()
    void Rise();

    Creature* creature() const { return hasJoined_ ? mCreature.get() : nullptr; }
    ActionManager* actionManager() const { return hasFallen_ ? nullptr : mActionManager.get(); }
    int64_t thisHandle() const { return handle_; }
    void SetIsRealWorld(bool flag) { IsRealWorld = flag; }  // true: the creature stands on the map's ground

    // Initialises its creature. Called again in Start(), because the creature may awake later than this component.
    void Join();
    void Awake() override;
    void Start() override { Join(); }

    BOOST_DESCRIBE_CLASS(MovieActor, (EntityLookup),
                         (mCreature, mActionManager, IsOnGround, AsPlayer, SkillID, AnimationtorID, IsMoving), (), ())

private:
    void OnBodyPartChanged(AttachmentSlot& slot, bool skeletonChanged);
    static float DamageDelay(skillconfig& skill);

    static inline int64_t globalHandle = 0;  // the last handle that was assigned to a stage's creature
    int64_t handle_ = 0;
    skillconfig* _mConfig = nullptr;
    bool hasJoined_ = false, hasFallen_ = false;
};

}  // namespace client
