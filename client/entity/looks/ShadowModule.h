// The shadow of a creature: projected in its own shape if the map, the options and the shadow manager allow it,
// otherwise a round blob drawn by `ShadowNodeManager`.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/render/shadow/IShadowCaster.h"

namespace client {

// The kinds of shadows: projected, no shadow, or a round blob. Data tables contain these numbers.
enum class ShadowType { projectShadow = -255, none = -1, prefab = 0 };

class ShadowModule : public IEntityModule, public IShadowCaster {
public:
    explicit ShadowModule(Creature& owner) : m_Creature(owner) {}
    ~ShadowModule() override { OnRecycle(); }
    EntityModuleType typeID() const override { return EntityModuleType::ShadowModule; }
    void OnRecycle() override;

    // Sets the type of shadow that the creature should have. The model gets it with the next call of ApplyShadowType.
    void InitializeShadowType(ShadowType type);
    ShadowType shadowType() const { return m_ShadowType; }
    void OnProjectorShadowEnable(bool flag) override;
    void ApplyShadowType();
    void Restore();  // gives the model its type of shadow again, after something else has changed it
    bool showShadow() const { return m_ShadowEnabled; }
    void SetShowShadow(bool value);

    // Passes the blob shadows of all creatures to `draw`. This is the callback for
    // `ShadowNodeManager::forEachShadowNode`.
    static void ForEachShadowNode(bool renderAll, bool withDead, const ShadowNodeVisitor& draw);

private:
    void ChooseShadowType(bool canProject);

    Creature& m_Creature;
    ShadowType m_ShadowType = ShadowType::none, m_InitializedShadowType = ShadowType::none;
    bool m_ShadowEnabled = true, m_ShadowTypeDirtyFlag = false;
};

}  // namespace client
