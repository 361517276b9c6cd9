#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

Bytes ToBytes(std::string_view text) {
    const ByteView bytes = AsBytes(text);
    return Bytes(bytes.begin(), bytes.end());
}
Strong<TextAsset> Text(const char* text) {
    return new TextAsset(ToBytes(text));
}
EntityLODSettingData* Level(float distance) {
    auto* level = new EntityLODSettingData;
    level->distance = distance;
    level->culledUpdateInterval = 0;
    return level;
}

}  // namespace

void FillEntityConfig(EntityConfig& config) {
    for (auto* text : {&config.m_EntityCommonTextAsset, &config.EntityStateChangeHandlerAsset,
                       &config.m_PetConfigJsonAsset, &config.EntityCombineBodyJsonConfigAsset,
                       &config.FlowObjectEntityAttrMappingAsset, &config.m_LoadConfigTextAsset})
        *text = Text("{}");
    config.m_EntityCommonTextAsset =
        Text(R"({"stateFlagID": 1001, "mainPlayerRelatedEntityTypes": ["TYPE_PLAYER_PET"]})");
    config.m_PetConfigJsonAsset = Text(R"({"0": {"otherPetCampValue": 1, "canSkillCollide": 1}, "1": {}})");
    config.m_AnimatorActionConfig = new AnimatorActionConfig;
    config.m_CommandConfig = new CommandConfig;
    config.entityHUDStyleArray.resize(1);
    config.entityHUDStyleArray[0].styleID = 10001;
    auto* quality = new EntityQualityConfigAsset;
    config.entityQualityConfigAsset = quality;
    auto* group = new EntityLODSettingDataGroup;
    for (int i = 0; i < 3; ++i) group->m_EntityLODSettingDatas[size_t(i)] = Level(10.0f * float(1 << i));
    quality->m_EntityLODSettingDataGroup = {group};
    quality->m_OutOfFrustumLOD = Level(0);
    quality->m_MainPlayerLODSettingData = quality->m_BestLODData = Level(100);
}

}  // namespace client
