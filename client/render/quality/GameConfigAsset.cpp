#include "client/render/quality/GameConfigAsset.h"

#include "client/tables/TableHost.h"
#include "engine/core/Log.h"
#include "engine/json/Records.h"
#include "engine/text/Text.h"
#include "engine/ui/text/TextMesh.h"

namespace client {

GameConfigAsset& GameConfigAsset::globalConfig() {
    if (!s_GlobalConfig) s_GlobalConfig = MakeAsset<GameConfigAsset>();
    return *s_GlobalConfig;
}

void GameConfigAsset::SetGlobalConfig(const Strong<GameConfigAsset>& config) {
    s_GlobalConfig = config;
    globalConfig().OnLoaded();
}

void GameConfigAsset::OnLoaded() {
    for (auto step : {&GameConfigAsset::InitTMPSettings, &GameConfigAsset::OnUIConfigLoaded,
                      &GameConfigAsset::OnPreDefinedCameraStateLoaded, &GameConfigAsset::OnSkillConfigLoaded}) {
        try {
            (this->*step)();
        } catch (const std::exception& e) {
            LogException(e, "game configuration");
        }
    }
}

void GameConfigAsset::InitTMPSettings() {
    if (SpriteAtlas* atlas = GetSpriteAssetRequest(m_DefalutChatSprAssetName)) TextMesh::defaultSpriteAtlas() = atlas;
    TextMesh::spriteAtlasRequest = [](const std::string& name) { return globalConfig().GetSpriteAssetRequest(name); };
    TextMesh::fontRequest = [](const std::string& name) { return globalConfig().GetFontAsset(name); };
    TextMesh::materialRequest = [](const std::string& name) {
        return globalConfig().GetFontMaterialAssetRequest(name);
    };
    TextMesh::gradientRequest = [](const std::string& name) {
        TextGradient found;
        const bool isKnown = globalConfig().TryGetGradient(name, found.row, found.mode);
        return isKnown ? std::optional(found) : std::nullopt;
    };
    if (textSettingsChanged) textSettingsChanged(*this);
}

void GameConfigAsset::OnUIConfigLoaded() {
    if (styleGroupsChanged) styleGroupsChanged(*this);
    m_TextMeshProEmotNameLookup.clear();
    if (m_TextMeshProEmotNameLookupJson) ReadJson(m_TextMeshProEmotNameLookupJson->text(), m_TextMeshProEmotNameLookup);
}

void GameConfigAsset::OnPreDefinedCameraStateLoaded() {
    if (!m_PreDefinedCameraState.empty()) CameraState::SetPreDefines(m_PreDefinedCameraState);
    if (poseOffsetsChanged) poseOffsetsChanged(*this);
}

void GameConfigAsset::OnSkillConfigLoaded() {
    TableHost::AICastAndAffectDistanceScale = AICastAndAffectDistanceScale;
    TableHost::AICastAndAffectDistanceOffest = AICastAndAffectDistanceOffest;
    TableHost::AICastAndAffectDistanceMin = AICastAndAffectDistanceMin;
    if (commandPriorityChanged) commandPriorityChanged(*this);
}

int GameConfigAsset::SpecialBuffCond(uint32_t abnormalConditions) const {
    int sum = 0;
    for (const SkillConditionSpecialBuffCond& each : m_SkillConditionSpecialBuffCond)
        if (each.abnormalCondition && (abnormalConditions & each.abnormalCondition) == each.abnormalCondition)
            sum += each.specialBuffCond;
    return sum;
}

bool GameConfigAsset::TryGetGradient(const std::string& key, float& uv_y, int& mode) const {
    uv_y = 0;
    mode = 0;
    auto found = mTmpGradientDictionary.find(key);
    if (found == mTmpGradientDictionary.end()) return false;
    const std::vector<std::string> parts = Split(found->second, ',');
    const std::optional<float> row = ParseNumber<float>(parts[0]);
    if (!row) return false;
    uv_y = *row;
    if (parts.size() != 2) return true;
    const std::optional<int> how = ParseNumber<int>(parts[1]);
    mode = how.value_or(0);
    return how.has_value();
}

Material* GameConfigAsset::GetGraphicMaterial(const std::string& name) const {
    for (const Strong<Material>& each : m_GraphicMaterials)
        if (each && each->name() == name) return each.get();
    return nullptr;
}

}  // namespace client
