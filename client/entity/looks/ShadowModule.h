// How a creature's shadow falls: projected, in its own shape, while the map, the options and the shadow manager allow
// it; else round, one of the many that `ShadowNodeManager` draws.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/render/shadow/IShadowCaster.h"

namespace client {

// As tables have it.
enum class ShadowType { projectShadow = -255, none = -1, prefab = 0 };

class ShadowModule : public IEntityModule, public IShadowCaster {
public:
    explicit ShadowModule(Creature& owner) : m_Creature(owner) {}
    ~ShadowModule() override { OnRecycle(); }
    EntityModuleType typeID() const override { return EntityModuleType::ShadowModule; }
    void OnRecycle() override;

    // Shows with the next body.
    void InitializeShadowType(ShadowType type);
    ShadowType shadowType() const { return m_ShadowType; }
    void OnProjectorShadowEnable(bool flag) override;
    void ApplyShadowType();
    bool showShadow() const { return m_ShadowEnabled; }
    void SetShowShadow(bool value);

    // For `ShadowNodeManager::forEachShadowNode`.
    static void ForEachShadowNode(bool renderAll, bool withDead, const ShadowNodeVisitor& draw);

private:
    void ChooseShadowType(bool canProject);

    Creature& m_Creature;
    ShadowType m_ShadowType = ShadowType::none, m_InitializedShadowType = ShadowType::none;
    bool m_ShadowEnabled = true, m_ShadowTypeDirtyFlag = false;
};

}  // namespace client
