// What the entity world is configured with: texts and assets that the template of persistent objects carries. Read
// once, when the component wakes; everybody reaches it through EntityDefines::entityConfig().
//
//     if (EntityConfig* config = EntityDefines::entityConfig()) config->ApplyHUDStyle(10001, wolf);
#pragma once

#include "client/actor/animation/EntityCombineBodyConfig.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/settings/RefreshAllBodyPartsConfig.h"
#include "client/render/quality/EntityQuality.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Component.h"

namespace client {

class Creature;

class EntityConfig : public Component {
public:
    // ---- JSON texts, let go once they are read
    Strong<TextAsset> m_LoadConfigTextAsset, m_EntityCommonTextAsset, EntityStateChangeHandlerAsset,
        m_PetConfigJsonAsset, EntityCombineBodyJsonConfigAsset, FlowObjectEntityAttrMappingAsset;
    Strong<TextAsset> m_EntityAttrIDTextAsset, m_footEffectTextAsset;  // may be missing
    // ---- assets
    Strong<RefreshAllBodyPartsModuleConfigAsset> refreshAllBodyPartsModuleConfigAsset;
    Strong<EntityQualityConfigAsset> entityQualityConfigAsset;
    std::vector<EntityHUDStyle> entityHUDStyleArray;
    Strong<AnimatorActionConfig> m_AnimatorActionConfig;
    Strong<CommandConfig> m_CommandConfig;

    EntityCommonConfig& entityCommonConfig() { return m_EntityCommonConfig; }
    EntityQualityConfigAsset* entityQualityConfig() const { return entityQualityConfigAsset.get(); }
    // None where there is no such step.
    const FootEffectInfo* GetFootConfig(int ID) const { return m_footEffectConfig.GetConfig(ID); }
    EntityCombineBodyConfig& GetEntityCombineBodyConfig() { return m_EntityCombineBodyConfig; }
    // Throws for a kind of pet without settings.
    const PetJsonConfig& GetPetJsonConfig(int petType) const;
    const PetJsonConfig* FindPetJsonConfig(int petType) const;  // none
    // Which attributes make an entity build its body anew; false for kinds without a rule.
    static bool GetRefreshAllBodyPartsModuleConfig(int entityType, const std::vector<int>*& bitAttrKeys,
                                                   const std::vector<int>*& bitCheckValue);
    // How the sign over a head looks. Throws for an unknown style.
    void ApplyHUDStyle(int styleID, Creature& creature) const;
    void EndHUDStyle(Creature& creature) const;  // as its template has it
    void OnEntityStateChange(Creature& cc, int newFlag, int oldFlag);
    void InitializeCommandConfig() const { m_CommandConfig->Initialize(); }

    void Awake() override;

    BOOST_DESCRIBE_CLASS(EntityConfig, (Component),
                         (m_LoadConfigTextAsset, m_EntityCommonTextAsset, EntityStateChangeHandlerAsset,
                          m_PetConfigJsonAsset, EntityCombineBodyJsonConfigAsset, FlowObjectEntityAttrMappingAsset,
                          m_EntityAttrIDTextAsset, m_footEffectTextAsset, refreshAllBodyPartsModuleConfigAsset,
                          entityQualityConfigAsset, entityHUDStyleArray, m_AnimatorActionConfig, m_CommandConfig),
                         (), ())

private:
    void ReadCommon();
    void ReadAttributeIds();

    EntityCommonConfig m_EntityCommonConfig;
    FootEffectConfig m_footEffectConfig;
    EntityStateChangeHandler m_EntityStateChangeHandler;
    std::map<int, PetJsonConfig> m_PetJsonConfig;
    EntityCombineBodyConfig m_EntityCombineBodyConfig;
    std::map<int, const EntityHUDStyle*> m_EntityHUDStyleLookup;
};

}  // namespace client
