#include "client/entity/drops/DropObject.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/scene/ground/GridMap.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

// ---- what it is

void DropObjectBase::InitProperty() {
    Creature::InitProperty();
    if (DropObjectInterface::enableDropObjectRandomRotation) SetDir(float(Random::Shared().Range(0, 360)));
    const entity_attr& record = *EntityAttr();
    int item = 0;
    m_IsMoneyDrop = CommonConfigModel::GetDropAwardItemId(record.drop_award_type(), record.drop_award_id(), item);
    m_ItemLookup = CommonConfigModel::GetItemLookup(item);
    if (m_ItemLookup) {
        dropType = m_ItemLookup->dropType;
        dropColor = m_IsMoneyDrop ? CommonConfigModel::GetDropMoneyColor(record.drop_award_id()) : m_ItemLookup->color;
    }
    m_OutfitConfig = CommonConfigModel::GetDropOutfitConfig(dropType, dropColor);
    if (!m_OutfitConfig)
        LogError("unable to find drop_award_type={} drop_award_id={} itemId={} color={}", record.drop_award_type(),
                 record.drop_award_id(), item, dropColor);
}

// It lies still: from here on nothing of it is updated.
void DropObjectBase::InitFinish() {
    Creature::InitFinish();
    SetEnabled(false);
}
void DropObjectBase::OnRespawn() {
    SetEnabled(true);
    Creature::OnRespawn();
}

// ---- where it lies

void DropObjectBase::Relocate() {
    const float range = OptionInterface::DropObject_random_range;
    const auto place = [&](int centimetres) {
        return float(centimetres) * EntityDefines::CMETER_TO_METER +
               (range > 0 ? Random::Shared().Range(-range, range) : 0);
    };
    float x = place(RecordOf(*this).x()), z = place(RecordOf(*this).y());
    if (!CaculateCanMovePositionInRange(x, z)) {
        x = float(RecordOf(*this).x()) * EntityDefines::CMETER_TO_METER;
        z = float(RecordOf(*this).y()) * EntityDefines::CMETER_TO_METER;
    }
    SetPositionInternal(x, z);
}

bool DropObjectBase::DetectGround() {
    if (!Creature::DetectGround()) return false;
    Vec3 normal;
    if (GridMap::Instance().DetectGroundNormal(GetPosition3D(), normal))
        transform().SetRotation(Quat::FromTo(transform().rotation().up(), normal) * transform().rotation());
    return true;
}

// ---- later

// The component itself rests.
void DropObjectBase::Later(float seconds, std::function<void()> step) {
    std::erase_if(waiting_, [](const SequenceHandle& each) { return each.isDone(); });
    waiting_.push_back(RunSequence(RunLater(this, seconds, std::move(step))));
}
Sequence DropObjectBase::RunLater(Ref<DropObjectBase> self, float seconds, std::function<void()> step) {
    co_await Seconds(seconds);
    if (self) step();
}

// ---- the end

static int First(const SharedList<int>& effects) {
    return effects.empty() ? 0 : effects[0];
}

void DropObjectBase::Project(const std::string& effectMovement, float speed) {
    const Creature* player = EntityManager::MainPlayer();
    const int trace = m_OutfitConfig ? First(m_OutfitConfig->trace_effect) : 0;
    if (trace > 0 && player)
        DropObjectInterface::ProjectTracer(*player, transform(), effectMovement, speed, trace,
                                           First(m_OutfitConfig->hit_effect));
    CommandDead(false, 0, 0);
}

bool DropObjectBase::CommandDead(bool, int, int64_t) {
    for (int* effect : {&m_BodyEffectHandle, &m_QualityEffectHandle})
        if (const int handle = std::exchange(*effect, 0); handle != 0 && EntityManager::Root())
            EffectSystemLocator::effectManager->SleepEffect(handle, *EntityManager::Root());
    return true;
}

void DropObjectBase::DespawnSelf_Impl(float delay) {
    for (int* effect : {&m_BodyEffectHandle, &m_QualityEffectHandle})
        if (const int handle = std::exchange(*effect, 0); handle != 0)
            EffectSystemLocator::effectManager->StopEffect(handle);
    for (const SequenceHandle& each : std::exchange(waiting_, {})) each.Stop();
    Creature::DespawnSelf_Impl(delay);
}

// ---- DropObject

void DropObject::InitProperty() {
    DropObjectBase::InitProperty();
    InitPickupProperty();
}

void DropObject::OnInitVisible() {
    if (!m_OutfitConfig) return;
    m_InteractableDelay = float(m_OutfitConfig->displayTime) * EntityDefines::MSEC_TO_SEC;
    if (JoinMonsterGroup()) return;
    TemporaryDisableSelection(m_InteractableDelay);
    DoVisible(false);
}

void DropObject::DoVisible(bool isDelay) {
    DropObjectBase::DoVisible(isDelay);
    m_DropTime = Time::exactUnscaledTime();
}

// ---- ClientDropObject

void ClientDropObject::OnInitVisible() {
    DoVisible(false);
    Later(m_Delay, [this] {
        Project(DropObjectInterface::dropObjectBallisticMovement,
                DropObjectInterface::dropObjectBallisticMovementSpeed);
    });
}

bool ClientDropObject::CommandDead(bool kick, int dispear, int64_t killer) {
    DropObjectBase::CommandDead(kick, dispear, killer);
    if (EntityManager* world = EntityManager::Instance()) world->RemoveEntity(handle(), 0, false);
    return true;
}

}  // namespace client
