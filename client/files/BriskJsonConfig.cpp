#include "client/files/BriskJsonConfig.h"

namespace client {

void BriskJsonConfig::Awake() {
    SharedSingletonBehaviour::Awake();
    if (QualitySettingsDefaultAsset) {
        if (createQualitySettingsDefault) createQualitySettingsDefault(QualitySettingsDefaultAsset->text());
        QualitySettingsDefaultAsset = nullptr;
    }
    // On the progress bar, each loading stage begins where the previous one ends.
    float end = 0;
    for (LoadItemInfo& stage : m_LoadingStages) {
        stage.start = end;
        end = stage.end;
    }
    if (setGlobalConfig) setGlobalConfig(GameConfigAsset);
}

void BriskJsonConfig::SetDialogueBGParam(IDialogueBackground& textArea, int chatBgID) const {
    auto found = DialogueBgConfig.find(chatBgID);
    if (found == DialogueBgConfig.end()) return;
    textArea.SetDialogueBGParam(found->second.gapX, found->second.gapY, found->second.offsetX);
}

}  // namespace client
