// Stores whether a creature is drawn and at which level of detail. EntityCullerSubSystem decides both; changes take
// effect in the creature's late update.
#pragma once

#include "client/common/BitFlag.h"
#include "client/entity/creature/ICreature.h"
#include "client/entity/modules/IEntityModule.h"
#include "client/render/quality/EntityQuality.h"

namespace engine {
class Renderer;
}

namespace client {

class CullModule : public IEntityModule,
                   public EntitySystem::EntityModule::ILateUpdateEvent,
                   public IEntitySelectionModule {
public:
    explicit CullModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::CullModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::cullModule; }
    void OnLateUpdate() override { UpdateCullGroupState(); }
    void OnRecycle() override;

    // Sets whether the culling lets the creature be drawn. Does nothing within 0.1 s after the last change.
    void SetCullingState(bool isVisible);
    void InitCullingState(bool isVisible);  // like SetCullingState, but also works within 0.1 s after the last change
    bool isCulled() const { return m_IsCulled; }
    void SetDistanceLOD(EntityLODSettingData* level);
    void SetFaceModelVisible(const EntityLODSettingData& level);
    void UpdateCullGroupState();
    void SetRendererQuality(const std::vector<Ref<Renderer>>& renderers) const;
    void OnFirstTimeBecomeVisible();  // loads the creature's body parts when it is first seen after leaving the pool
    double HUDOccludeCheckTime = 0;   // time of the last check for walls in front of the overhead display

    // Excludes the creature from the culling if `visibleYes` is set, otherwise includes it again. `groupState`: whether
    // the creature is drawn from now on. `hudCull`: whether its overhead display is hidden.
    void SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes);
    // While any reason is set, the creature is drawn even if there are too many others.
    void SetDontCullFlag(DontCullFlag reason, bool value);
    void DontCullPlayer() { SetDontCullFlag(DontCullFlag::DontCullPlayer, true); }
    void OnSelected(bool flag) override { SetDontCullFlag(DontCullFlag::DontCullSelected, flag); }
    bool enableDistanceEntityCountCull() const { return m_DontDistanceEntityCountCullFlag.isFalse(); }

private:
    Creature& m_Creature;
    bool m_IsCulled = true, m_VisibleDirty = false, m_SkinQualityDirty = false, m_IsFirstTimeBecomeVisible = true;
    BitFlag m_DontDistanceEntityCountCullFlag;
    static constexpr double longAgo = -1;
    double m_VisitTime = longAgo;
};

}  // namespace client
