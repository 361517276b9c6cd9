// The game's global settings that aren't in a data table: fonts and sprites for texts, emoticons, predefined camera
// states, pose offsets, the angles of the virtual joystick, casting ranges of AI creatures, command priorities.
//
//     float tick = GameConfigAsset::globalConfig().minAngleTickTime;
//
// `globalConfig()` always returns an object: without an asset it has default values. `BriskJsonConfig` loads the asset
// at start-up, and each part is passed on to the subsystem that uses it.
#pragma once

#include "client/frame/CameraState.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Asset.h"
#include "engine/math/Gradient.h"
#include "engine/render/Material.h"
#include "engine/ui/SpriteAtlas.h"
#include "engine/ui/text/Font.h"

namespace client {

// The frames of an animated emoticon: a range of sprites and the frame rate.
struct Emot_Lookup {
    int emotIndex = 0, startIndex = 0, endIndex = 0, frameRate = 0;
    BOOST_DESCRIBE_CLASS(Emot_Lookup, (), (emotIndex, startIndex, endIndex, frameRate), (), ())
};

class GameConfigAsset : public Asset {
public:
    // ---- the virtual joystick
    // Degrees by which the joystick must turn to change the direction of the walk: after `minAngleTickTime` the minimum
    // is enough, before that the maximum is needed.
    int walkableMinAngleDiff = 1, walkableMaxAngleDiff = 15;
    float minAngleTickTime = 0.5f;
    int redirectMaxAngle = 70;
    float avoidByJoyStickInterval = 0.1f;
    int avoidWalkAngleDiff = 2;

    // ---- skills
    enum eSpecialBuffCond {
        stSkillSpecialBuffNone = 0,
        stSkillSpecialBuffDizzy = 1,
        stSkillSpecialBuffSilence = 2,
        stSkillSpecialBuffFear = 4
    };
    BOOST_DESCRIBE_NESTED_ENUM(eSpecialBuffCond, stSkillSpecialBuffNone, stSkillSpecialBuffDizzy,
                               stSkillSpecialBuffSilence, stSkillSpecialBuffFear)
    struct SkillConditionSpecialBuffCond {
        // bits of eAbnormalConditions; `specialBuffCond` applies to creatures that have all of them
        uint32_t abnormalCondition = 0;
        eSpecialBuffCond specialBuffCond = stSkillSpecialBuffNone;
        BOOST_DESCRIBE_CLASS(SkillConditionSpecialBuffCond, (), (abnormalCondition, specialBuffCond), (), ())
    };
    std::vector<SkillConditionSpecialBuffCond> m_SkillConditionSpecialBuffCond{
        {1 << 21, stSkillSpecialBuffDizzy}, {1 << 19, stSkillSpecialBuffFear}, {1 << 20, stSkillSpecialBuffSilence}};
    float AICastAndAffectDistanceScale = 0.8f, AICastAndAffectDistanceOffest = 1, AICastAndAffectDistanceMin = 1;
    Strong<Asset> m_CommandPriority;
    // Returns the sum of the `eSpecialBuffCond` values that apply to a creature with these abnormal conditions.
    int SpecialBuffCond(uint32_t abnormalConditions) const;

    // ---- cameras and poses
    // if not empty, replaces the client's whole table of camera states
    std::vector<CameraState> m_PreDefinedCameraState;
    std::vector<Strong<Asset>> m_PredefinePoseHeightOffsetScriptableObjects;

    // ---- texts
    std::map<std::string, Strong<Font>> fontAssetDictionary;
    std::map<std::string, Strong<Material>> fontMaterialAssetDictionary;
    std::map<std::string, Strong<SpriteAtlas>> spriteAssetDictionary;
    std::string m_DefalutChatSprAssetName = "emot";
    Strong<Asset> m_TMP_Settings;
    std::map<std::string, Gradient> GlobalGradient;
    // by the gradient's name: its row in the gradient texture, as "row" or "row,mode"
    std::map<std::string, std::string> mTmpGradientDictionary;
    Strong<TextAsset> m_TextMeshProEmotNameLookupJson;
    std::vector<Strong<Material>> m_GraphicMaterials;
    std::vector<Strong<Asset>> m_DefaultStyleStateGroups;

    Font* GetFontAsset(const std::string& fontName) const { return Find(fontAssetDictionary, fontName); }
    Material* GetFontMaterialAssetRequest(const std::string& materialName) const {
        return Find(fontMaterialAssetDictionary, materialName);
    }
    SpriteAtlas* GetSpriteAssetRequest(const std::string& key) const { return Find(spriteAssetDictionary, key); }
    // Gets a text gradient: its row in the gradient texture and its mode. Returns false if the gradient is unknown or
    // its entry isn't a number.
    bool TryGetGradient(const std::string& key, float& uv_y, int& mode) const;
    const std::map<int, Emot_Lookup>& textMeshProEmotNameLookup() const { return m_TextMeshProEmotNameLookup; }
    Material* GetGraphicMaterial(const std::string& name) const;

    static GameConfigAsset& globalConfig();
    // Passes the configuration on to all subsystems, in a fixed order. If one of them throws, the error is logged and
    // the others are still called.
    static void SetGlobalConfig(const Strong<GameConfigAsset>& config);
    // Called by SetGlobalConfig(), for subsystems in higher layers.
    static inline std::function<void(const GameConfigAsset&)> textSettingsChanged, styleGroupsChanged,
        poseOffsetsChanged, commandPriorityChanged;

    BOOST_DESCRIBE_CLASS(GameConfigAsset, (Asset),
                         (walkableMinAngleDiff, walkableMaxAngleDiff, minAngleTickTime, redirectMaxAngle,
                          avoidByJoyStickInterval, avoidWalkAngleDiff, m_SkillConditionSpecialBuffCond,
                          AICastAndAffectDistanceScale, AICastAndAffectDistanceOffest, AICastAndAffectDistanceMin,
                          m_CommandPriority, m_PreDefinedCameraState, m_PredefinePoseHeightOffsetScriptableObjects,
                          fontAssetDictionary, fontMaterialAssetDictionary, spriteAssetDictionary,
                          m_DefalutChatSprAssetName, m_TMP_Settings, GlobalGradient, mTmpGradientDictionary,
                          m_TextMeshProEmotNameLookupJson, m_GraphicMaterials, m_DefaultStyleStateGroups),
                         (), ())

private:
    template <class T>
    static T* Find(const std::map<std::string, Strong<T>>& assets, const std::string& name) {
        auto found = assets.find(name);
        return found == assets.end() ? nullptr : found->second.get();
    }
    void OnLoaded();
    void InitTMPSettings();
    void OnUIConfigLoaded();
    void OnPreDefinedCameraStateLoaded();
    void OnSkillConfigLoaded();

    static inline Strong<GameConfigAsset> s_GlobalConfig;
    std::map<int, Emot_Lookup> m_TextMeshProEmotNameLookup;
};

}  // namespace client
