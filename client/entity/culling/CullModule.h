// Whether its creature is drawn, and at which level of detail. The culling decides; its decisions show late in the
// creature's update.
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

    // At most one change in a tenth of a second; who asks too early is not heard.
    void SetCullingState(bool isVisible);
    void InitCullingState(bool isVisible);  // at once
    bool isCulled() const { return m_IsCulled; }
    void SetDistanceLOD(EntityLODSettingData* level);
    void SetFaceModelVisible(const EntityLODSettingData& level);
    void UpdateCullGroupState();
    void SetRendererQuality(const std::vector<Ref<Renderer>>& renderers) const;
    void OnFirstTimeBecomeVisible();  // when it is: once in a life
    double HUDOccludeCheckTime = 0;   // when a wall before its sign was last looked for

    // Takes it out of the culling; `visibleYes` false gives it back.
    void SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes);
    // Who has a reason stays drawn, however many others there are.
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
