// The configuration of the entity world: texts and assets referenced by the template of the persistent objects. It is
// read once in Awake and available through EntityDefines::entityConfig().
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
    // ---- JSON texts, released after reading
    Strong<TextAsset> m_LoadConfigTextAsset, m_EntityCommonTextAsset, EntityStateChangeHandlerAsset,
        m_PetConfigJsonAsset, EntityCombineBodyJsonConfigAsset, FlowObjectEntityAttrMappingAsset;
    Strong<TextAsset> m_EntityAttrIDTextAsset, m_footEffectTextAsset;  // optional
    // ---- assets
    Strong<RefreshAllBodyPartsModuleConfigAsset> refreshAllBodyPartsModuleConfigAsset;
    Strong<EntityQualityConfigAsset> entityQualityConfigAsset;
    std::vector<EntityHUDStyle> entityHUDStyleArray;
    Strong<AnimatorActionConfig> m_AnimatorActionConfig;
    Strong<CommandConfig> m_CommandConfig;

    EntityCommonConfig& entityCommonConfig() { return m_EntityCommonConfig; }
    EntityQualityConfigAsset* entityQualityConfig() const { return entityQualityConfigAsset.get(); }
    // Returns the foot effect with this id, or null if there is none.
    const FootEffectInfo* GetFootConfig(int ID) const { return m_footEffectConfig.GetConfig(ID); }
    EntityCombineBodyConfig& GetEntityCombineBodyConfig() { return m_EntityCombineBodyConfig; }
    // Returns the settings of a kind of pet. Throws if there are none.
    const PetJsonConfig& GetPetJsonConfig(int petType) const;
    const PetJsonConfig* FindPetJsonConfig(int petType) const;  // returns null instead of throwing
    // Returns the attributes and bits whose change makes an entity rebuild its outfit; false if there are none for this
    // kind.
    static bool GetRefreshAllBodyPartsModuleConfig(int entityType, const std::vector<int>*& bitAttrKeys,
                                                   const std::vector<int>*& bitCheckValue);
    // Sets the appearance of the creature's overhead display. Throws if the style is unknown.
    void ApplyHUDStyle(int styleID, Creature& creature) const;
    void EndHUDStyle(Creature& creature) const;  // removes the style from the creature's overhead display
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
