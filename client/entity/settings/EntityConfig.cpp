#include "client/entity/settings/EntityConfig.h"

#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/kinds/NPC.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"
#include "client/entity/world/EntityDefines.h"
#include "client/hud/overhead/HUDComponent.h"
#include "engine/json/Records.h"

namespace client {
namespace {

template <class T>
T ReadOnce(Strong<TextAsset>& asset, const char* what) {
    if (!asset) throw FormatError(fmt::format("the entities' configuration lacks its text \"{}\"", what));
    return ReadJson<T>(std::exchange(asset, nullptr)->text(), what);
}

}  // namespace

// The tables of body parts are loaded first, because models need them.
void EntityConfig::Awake() {
    EntityDefines::SetEntityConfig(this);
    ActorModelConfig::LoadConfig(ReadOnce<EntityBodyPartLoadConfig>(m_LoadConfigTextAsset, "models"));
    ReadCommon();
    ReadAttributeIds();
    if (m_footEffectTextAsset) m_footEffectConfig = ReadOnce<FootEffectConfig>(m_footEffectTextAsset, "foot effects");
    for (EntityHUDStyle& style : entityHUDStyleArray) {
        style.Initialize();
        if (!m_EntityHUDStyleLookup.emplace(style.styleID, &style).second)
            throw DuplicateKey(fmt::format("two styles of overhead signs have the id {}", style.styleID));
    }
    m_EntityStateChangeHandler.operations = ReadOnce<std::map<int, std::vector<EntityMaskOperation>>>(
        EntityStateChangeHandlerAsset, "entity state changes");
    m_PetJsonConfig = ReadOnce<std::map<int, PetJsonConfig>>(m_PetConfigJsonAsset, "pets");
    m_EntityCombineBodyConfig = ReadOnce<EntityCombineBodyConfig>(EntityCombineBodyJsonConfigAsset, "combined bodies");
    FlowObjectEntityAttrMapping::Initialize(
        ReadOnce<FlowObjectEntityAttrMapping>(FlowObjectEntityAttrMappingAsset, "flow objects"));
    entityQualityConfigAsset->Initialize(true);
    HUDComponent::lookFromAfar = [quality = entityQualityConfigAsset](float toCamera, float toPlayer) {
        const float alpha = quality->GetHUDAlpha(toCamera, toPlayer);
        return HUDComponent::Distant{quality->GetHUDProjectiveScale(toCamera), alpha,
                                     quality->GetEffectVisibleWithAlpha(alpha)};
    };
    m_CommandConfig->Initialize();
    m_AnimatorActionConfig->Apply();
}

void EntityConfig::ReadCommon() {
    m_EntityCommonConfig = ReadOnce<EntityCommonConfig>(m_EntityCommonTextAsset, "entities");
    Creature::stateBitForFlag = m_EntityCommonConfig.stateBitForFlag;
    Creature::stateFlagID = m_EntityCommonConfig.stateFlagID;
    NPCBase::supportMount = m_EntityCommonConfig.IsNPCSupportMount;
    Creature::mountBilBoardDefaultHeight = m_EntityCommonConfig.MountBilBoardDefaultHeight;
}

void EntityConfig::ReadAttributeIds() {
    if (!m_EntityAttrIDTextAsset) return;
    const auto ids = ReadOnce<EntityAttrID>(m_EntityAttrIDTextAsset, "attribute ids");
    if (ids.entity_source) entity_def::SetSource(*ids.entity_source);
    if (ids.creature_source) creature_def::SetSource(*ids.creature_source);
    if (ids.monster_source) monster_def::SetSource(*ids.monster_source);
    if (ids.actor_source) actor_def::SetSource(*ids.actor_source);
}

const PetJsonConfig& EntityConfig::GetPetJsonConfig(int petType) const {
    const PetJsonConfig* found = FindPetJsonConfig(petType);
    if (!found) throw KeyNotFound(fmt::format("pets of type {} have no settings", petType));
    return *found;
}
const PetJsonConfig* EntityConfig::FindPetJsonConfig(int petType) const {
    auto found = m_PetJsonConfig.find(petType);
    return found == m_PetJsonConfig.end() ? nullptr : &found->second;
}

bool EntityConfig::GetRefreshAllBodyPartsModuleConfig(int entityType, const std::vector<int>*& bitAttrKeys,
                                                      const std::vector<int>*& bitCheckValue) {
    bitAttrKeys = bitCheckValue = nullptr;
    const EntityConfig* config = EntityDefines::entityConfig();
    auto* rules = config ? config->refreshAllBodyPartsModuleConfigAsset.get() : nullptr;
    const RefreshAllBodyPartsModuleConfig* rule = rules ? rules->GetConfig(entityType) : nullptr;
    if (rule) rule->GetConfig(bitAttrKeys, bitCheckValue);
    return rule != nullptr;
}

void EntityConfig::OnEntityStateChange(Creature& cc, int newFlag, int oldFlag) {
    m_EntityStateChangeHandler.OnStateChange(cc, newFlag, oldFlag, m_EntityCommonConfig);
}

void EntityConfig::ApplyHUDStyle(int styleID, Creature& creature) const {
    auto found = m_EntityHUDStyleLookup.find(styleID);
    if (found == m_EntityHUDStyleLookup.end())
        throw KeyNotFound(fmt::format("there is no style {} of overhead signs", styleID));
    const EntityHUDStyle& style = *found->second;
    if (creature.sign().styleID != styleID) EndHUDStyle(creature);
    creature.sign().styleID = styleID;
    creature.SetHUDEnable(style.isHUDHide, HideEntityReasonFlag::DontCare);
    creature.sign().SetNameColor(style.isOverrideNameColor ? style.nameColor : creature.m_EntityNameColor);
    if (style.hasProgressSprite) creature.sign().SetHPBarSprite(style.progressSprite);
    if (style.progressStyle != -1) creature.sign().SetProgressBarStyle("hp", style.progressStyle);
    for (const EntityHUDStyle::ComponentOperation& each : style.component) {
        if (each.Operation == EntityHUDStyle::Operation::SetText)
            creature.sign().SetComponentText(each.Key, each.Value);
        else if (each.Operation == EntityHUDStyle::Operation::SetIcon)
            creature.sign().SetComponentImageIcon(each.Key, each.Value);
        else
            continue;
        creature.sign().SetComponentVisible(each.Key, !each.Value.empty());
    }
}

void EntityConfig::EndHUDStyle(Creature& creature) const {
    HUDModule* sign = creature.FindModule<HUDModule>();
    const auto found = m_EntityHUDStyleLookup.find(sign ? std::exchange(sign->styleID, 0) : 0);
    if (found == m_EntityHUDStyleLookup.end()) return;
    const EntityHUDStyle& style = *found->second;
    creature.SetHUDEnable(true, HideEntityReasonFlag::DontCare);
    sign->SetNameColor(creature.m_EntityNameColor);
    if (style.hasProgressSprite || style.progressStyle != -1) sign->SetHPBarSprite(nullptr);
    for (const EntityHUDStyle::ComponentOperation& each : style.component) {
        if (each.Operation == EntityHUDStyle::Operation::SetText) sign->SetComponentText(each.Key, "");
        if (each.Operation == EntityHUDStyle::Operation::SetIcon) sign->SetComponentImageIcon(each.Key, "");
        sign->SetComponentVisible(each.Key, false);
    }
}

}  // namespace client
