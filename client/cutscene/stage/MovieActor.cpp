#include "client/cutscene/stage/MovieActor.h"

#include "client/action/ActionDefine.h"
#include "client/action/ActionSystemConfig.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/casts/SkillControlActionProtocolParser.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/hudrules/HUDHelpers.h"
#include "client/entity/kinds/ActorMoveAsHuman.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/render/quality/EntityQuality.h"
#include "client/tables/Language.h"
#include "engine/core/Lists.h"
#include "engine/math/Numbers.h"

namespace client {

void MovieActor::Awake() {
    EntityLookup::Awake();
    handle_ = ++globalHandle;
    if (!mActionManager) mActionManager = GetComponent<ActionManager>();
    Join();
}

void MovieActor::Join() {
    if (!mCreature) mCreature = GetComponent<Creature>();
    Creature* creature = mCreature.get();
    if (hasJoined_ || !creature || !creature->hasActor()) return;
    hasJoined_ = true;
    creature->SetOnGround(IsOnGround, OffGroundReason::Display);
    creature->SetLODSetting(EntityQualityConfigAsset::bestLOD);
    creature->SetCullGroupState(true);
    creature->SetLifeCycleState(LifeCycleState::Active);
    AddEntity(handle_, *creature);
    creature->actor()->SetBodyLoadCallback(
        [this](AttachmentSlot& slot, bool skeletonChanged) { OnBodyPartChanged(slot, skeletonChanged); }, nullptr);
}

void MovieActor::OnBodyPartChanged(AttachmentSlot& slot, bool skeletonChanged) {
    AttachNodeModule* nodes = skeletonChanged && mCreature ? mCreature->attachNode() : nullptr;
    if (!nodes) return;
    const SharedList<float> place =
        slot.currentAttachmentConfig() ? slot.currentAttachmentConfig()->GetBillboardPosition() : nullptr;
    nodes->OnSkeletonChanged();
    if (place && place.size() >= 3) nodes->SetStandIdleBillBoardOffset(place[0], place[1], place[2]);
}

// ---- skills

void MovieActor::UseSkill(int animatorID, int skillID, bool isMoving, const Vec3& movePosition, SceneObject* target,
                          const std::optional<Damage>& damage) {
    SkillID = skillID;
    MovePosition = movePosition;
    IsMoving = isMoving;
    AnimationtorID = animatorID;
    _mConfig = SkillModel::GetSkill(skillID);
    ActionManager* actions = actionManager();
    if (!_mConfig || _mConfig->behaviorid == 0 || !actions) return;
    const Ref<SceneObject> victim = target;
    if (ActionSystemConfig::Instance().SetupSkill(actions->CurrentActionRunner(), skillID, _mConfig->behaviorid)) {
        actions->SetSharedVariable(B_ISDETECTGROUND, false);
        actions->SetSharedVariable(B_END_CHARGE, true);  // skips the graph's charging phase
        actions->SetSharedVariable(N_SOUNDID, _mConfig->soundId);
        actions->EnableAction();
    }
    if (victim) RunCurrentSkillAction(*victim, damage);
}

// Returns the seconds until the skill causes damage.
float MovieActor::DamageDelay(skillconfig& skill) {
    static const std::vector<int> hurting{3, 4, 6, 7, 8, 9, 11, 12, 13, 31};
    std::vector<skillaction*> actions{skill.mainAction};
    for (int id : skill.eActionId) actions.push_back(SkillModel::GetSkillAction(id));
    float longest = 0;
    for (const skillaction* action : actions) {
        const std::vector<float>* delays =
            action && Contains(hurting, action->resultType) ? skill.GetSkillActionDelay(action->id) : nullptr;
        if (delays)
            for (float delay : *delays) longest = std::max(longest, delay);
    }
    return longest;
}

void MovieActor::RunCurrentSkillAction(SceneObject& target, const std::optional<Damage>& damage) {
    if (!_mConfig || !mCreature) return;
    auto* victim = target.GetComponentInChildren<Creature>();
    auto* victimActor = target.GetComponentInChildren<MovieActor>();
    std::vector<int64_t> targets;
    if (victim && victimActor) {
        AddEntity(victimActor->thisHandle(), *victim);
        targets = {victimActor->thisHandle()};
    }
    const Vec3 place = target.transform().position();
    std::vector<int> actions;
    if (_mConfig->mainAction) actions.push_back(_mConfig->mainAction->id);
    for (int id : _mConfig->eActionId) actions.push_back(id);
    const int skill = int(_mConfig->id), direction = int(mCreature->Dir());
    for (int action : actions)
        if (action != 0)
            SkillControlActionProtocolParser::Recv_EntityCastSkill_ActionStart(
                handle_, skill, action, ToInt(place.x * 100), ToInt(place.z * 100), direction, targets, *this);
    if (!damage || !victim) return;
    AddDelayCallback(DamageDelay(*_mConfig), [this, damage = *damage, victim = Ref<Creature>(victim)] {
        if (!victim) return;
        const Vec3 way = victim->transform().position() - transform().position();
        ShowFloatText(damage, *victim, way.normalized(), 2);
    });
}

void MovieActor::ShowFloatText(const Damage& damage, const Creature& creature, const Vec3& direction, int hudRoot) {
    const std::string number = std::to_string(int64_t(damage.value));
    HUDHelpers::SimpleFloatTextEntity(
        damage.kind, creature, damage.kind == 1 ? Language::Translate(skillDamage_crt_text_prefix) + number : number,
        direction, hudRoot);
}

void MovieActor::ShowNumber(int kind, int number, const Creature& creature, int hudRoot) {
    HUDHelpers::SimpleFloatTextEntity(kind, creature, std::to_string(number), Vec3::zero, hudRoot);
}

void MovieActor::Fall() {
    if (ActionManager* actions = actionManager()) actions->DisableAction();
    hasFallen_ = true;
}
void MovieActor::Rise() {
    if (std::exchange(hasFallen_, false) && mCreature) mCreature->RunAnimator(ActorAnimationID::stand, true, 1);
}

// ---- movement

void MovieActor::RunBehavior(int behaviorID, const Vec3& moveTo) {
    ActionManager* actions = actionManager();
    if (!actions || !ActionSystemConfig::Instance().SetupSkill(actions->CurrentActionRunner(), SkillID, behaviorID))
        return;
    actions->SetSharedVariable(V_MOVETO, moveTo);
    actions->SetSharedVariable(B_ISDETECTGROUND, false);
    actions->EnableAction();
}

void MovieActor::Move(const Vec3& target, int animationID, float speed, std::function<void()> onArrival) {
    if (!mCreature) return;
    ActorMoveAsHuman& walker = sceneObject().GetOrAddComponent<ActorMoveAsHuman>();
    walker.Init(*mCreature->actor());
    walker.MoveTo({target}, animationID, speed, std::move(onArrival));
}

}  // namespace client
