// Buffs that give a creature another model or another size until they end.
#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/stateeffects/StateEffects.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

// ---- replacing the creature's model

bool StateEffectTransform::Init(const buffconfig& config, bool rebuildBody) {
    m_Rebuild = rebuildBody;
    m_TransformBodyID = ValueAt(config.transform, 0);
    m_StartAnimationID = ValueAt(config.transform, 1, -1);
    m_AddBehaviorID = ValueAt(config.transform, 2, -1);
    m_StartBehaviorTime = float(ValueAt(config.transform, 3)) * 0.001f;
    return true;
}
void StateEffectTransform::OnStart(Creature& creature) {
    m_HasAddBehavior = m_AddBehaviorID < 1;
    m_ChangeBodyOK = m_TransformBodyID < 1;
    if (!m_ChangeBodyOK) {
        creature.ChangeBody(m_TransformBodyID);
        creature.ChangeBodyInternal(m_TransformBodyID);  // immediately, because queued requests are refused after the
                                                         // shape shift
    }
    creature.SetAbnormalCondition(eAbnormalConditions::eShapeShift, true, true);
}
StateUpdateFlag StateEffectTransform::OnUpdate() {
    if (m_Rebuild) return StateUpdateFlag::eRunning;
    Creature& shifted = creature();
    if (!m_ChangeBodyOK && shifted.hasActor() && shifted.actor()->IsSkeleteonReady()) {
        m_ChangeBodyOK = true;
        shifted.RunAnimator(m_StartAnimationID, true, 1);
    }
    if (m_HasAddBehavior) return StateUpdateFlag::eRunning;
    m_TimePass += creature().localDeltaTime();
    if (m_TimePass >= m_StartBehaviorTime) {
        m_HasAddBehavior = true;
        shifted.CommandAny(m_AddBehaviorID, CommandDefines::commandPrioritySetting.None);
    }
    return StateUpdateFlag::eRunning;
}
void StateEffectTransform::OnStop(bool exit) {
    creature().SetAbnormalCondition(eAbnormalConditions::eShapeShift, false, true);
    if (exit) return;
    creature().RestoreBody();
    creature().RefreshBodyParts();  // the temporary model may not have shown all parts
}

// ---- changing the creature's size

bool StateEffectScale::Init(const buffconfig& config, bool) {
    NewScale = Vec3::one * (float(config.scale) * 0.01f);
    return true;
}
// Both the growth and the way back start from the present size, which an earlier buff may have left.
void StateEffectScale::ChangeTo(const Vec3& scale) {
    OldScale = creature().transform().localScale();
    NewScale = scale;
    m_TimePass = 0;
}
UpdateStatus StateEffectScale::Grow() {
    if (m_TimePass >= ScaleTime) return UpdateStatus::Finish;
    m_TimePass += creature().localDeltaTime();
    creature().transform().SetLocalScale(Lerp(OldScale, NewScale, m_TimePass / ScaleTime));
    return UpdateStatus::Running;
}
void StateEffectScale::OnStart(Creature&) {
    ChangeTo(NewScale);
}
StateUpdateFlag StateEffectScale::OnUpdate() {
    Grow();
    return StateUpdateFlag::eRunning;
}
UpdateStatus StateEffectScale::OnExitBegin() {
    ChangeTo(creature().baseLocalScale());
    return UpdateStatus::Running;
}
UpdateStatus StateEffectScale::OnExitUpdate() {
    return Grow();
}
void StateEffectScale::OnStop(bool exit) {
    // If another buff has taken the slot, it continues from the present size.
    if (!exit && !creature().stateEffect()->HasEffectSlot(eScaler))
        creature().transform().SetLocalScale(creature().baseLocalScale());
}

}  // namespace client
