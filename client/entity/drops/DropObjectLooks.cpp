// The appearance of a drop: its effect, the glow for its quality, and its name.
#include "client/assets/pools/PoolManager.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/frame/config/OptionInterface.h"
#include "client/script/ColorSettings.h"

namespace client {

// Large amounts of money have an effect of their own.
int DropObjectBase::GetEffectID() const {
    const SharedList<int>& effects = m_OutfitConfig->effectID;
    const bool isMuch = m_IsMoneyDrop && RecordOf(*this).drop_count() >= m_OutfitConfig->count;
    return effects[isMuch && effects.size() > 1 ? 1 : 0];
}

int DropObjectBase::PlayEffect(int id) {
    EffectObject* effect = nullptr;
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, id, effectQualityLevel(), entityEffectRenderLayer(),
                                                        LifeTimeType::Loop, eABLoadPriority::eBelowNormal,
                                                        PreDefinedSpawnPools::DropObjectEffect))
        return 0;
    effect->transform().SetParent(ModelRoot(), Placement::Local);
    return effect->Handle();
}

std::string DropObjectBase::GetDisplayName() const {
    const entity_attr& record = *EntityAttr();
    const int count = record.drop_count();
    if (auto name = DropObjectInterface::GetDropHUDName(record.drop_award_type(), record.drop_award_id(), count))
        return *name;
    const std::string color = ColorSettings::Instance().GetColorCode(std::to_string(dropColor), true).value_or("");
    const std::string name = fmt::format("<color={}>{}</color>", color, m_ItemLookup ? m_ItemLookup->name : "");
    return m_IsMoneyDrop ? fmt::format("{}x{}", name, count) : name;
}

void DropObjectBase::DoVisible(bool isDelay) {
    constexpr float nextStep = 0.1f;
    if (!m_OutfitConfig || m_OutfitConfig->effectID.empty() || GetEffectID() == 0) return;
    if (const SharedList<float>& bounds = m_OutfitConfig->Bounds; bounds.size() >= 5) colliderModule()->Setup(bounds);
    m_BodyEffectHandle = PlayEffect(GetEffectID());
    if (m_OutfitConfig->quality_effect > 0)
        Later(nextStep, [this] { m_QualityEffectHandle = PlayEffect(m_OutfitConfig->quality_effect); });
    if (m_ItemLookup && dropColor >= OptionInterface::DropObject_ShowNameAboveQuality)
        Later(nextStep, [this] { SetHUDName(GetDisplayName(), false); });
    if (!isDelay) Relocate();
}

}  // namespace client
