// Settings that designers place in a scene: default quality settings, the game's global configuration, the stages of
// the loading screen, dialogue backgrounds, and tweens by name.
//
//     BriskJsonConfig::Instance()->DOTweenConfigConfig["pop"].Apply(window.transform());
#pragma once

#include "client/files/DOTweenConfig.h"
#include "client/files/LoadItemInfo.h"
#include "client/frame/base/Singleton.h"
#include "engine/content/TextAsset.h"

namespace client {

// A text area that draws a background behind a dialogue's text.
class IDialogueBackground {
public:
    virtual ~IDialogueBackground() = default;
    virtual void SetDialogueBGParam(float gapX, float gapY, float offsetX) = 0;
};

class BriskJsonConfig : public SharedSingletonBehaviour<BriskJsonConfig> {
public:
    Strong<TextAsset> DOTweenConfigConfigAsset, QualitySettingsDefaultAsset;
    Strong<Asset> GameConfigAsset;
    std::map<int, std::map<int, std::vector<ChatBGConfig>>> ChatBgConfig;
    std::map<int, DialogueBGConfig> DialogueBgConfig;
    std::map<std::string, DOTweenConfig> DOTweenConfigConfig;
    std::vector<LoadItemInfo> m_LoadingStages;

    // Called when the component awakes, with the default quality settings and the global configuration. The start-up
    // sets these functions.
    static inline std::function<void(std::string_view json)> createQualitySettingsDefault;
    static inline std::function<void(const Strong<Asset>& config)> setGlobalConfig;

    void Awake() override;
    const std::vector<LoadItemInfo>& loadingStages() const { return m_LoadingStages; }
    // Gives a text area the dialogue background with this id. Does nothing if the id is unknown.
    void SetDialogueBGParam(IDialogueBackground& textArea, int chatBgID) const;

    BOOST_DESCRIBE_CLASS(BriskJsonConfig, (Component),
                         (DOTweenConfigConfigAsset, QualitySettingsDefaultAsset, GameConfigAsset, ChatBgConfig,
                          DialogueBgConfig, DOTweenConfigConfig, m_LoadingStages),
                         (), ())
};

}  // namespace client
