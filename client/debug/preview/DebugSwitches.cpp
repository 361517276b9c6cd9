#include "client/debug/preview/DebugSwitches.h"

#include "client/debug/console/DebugTexts.h"
#include "client/entity/creature/Creature.h"
#include "client/frame/config/AppDataModel.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/render/quality/R4OQualitySettingsUIBehaviour.h"
#include "client/scene/camera/CineMapCameraInput.h"

namespace client {

void ReleaseDebugUICtrl::Start() {
    const bool show = AppDataModel::AppConfig_GetBool(enableKey);
    for (const Ref<SceneObject>& each : UIList)
        if (each) each->SetActive(show);
}

void DebugEntityAttr::Start() {
    const Creature* creature = GetComponent<Creature>();
    if (!creature) return;
    if (creature->EntityAttr())
        for (const auto& [id, value] : ValuesOf(*creature->EntityAttr()))
            attrKeyValueList.push_back(fmt::format("{}={}", id, value));
    attrKeyValueList.push_back(fmt::format("isSwinScene:{}", TrueOrFalse(creature->isSwinScene())));
}

void GMDebug::CineMapCameraEasyInputViewActive() {
    if (const auto& provider = CineMapCameraEasyTouchInputAxisProvider::Instance) provider->ActiveInputView();
}
void GMDebug::QualityViewActive() {
    const auto* settings = R4OQualitySettingsBriskBehaviour::instance();
    const auto* panel =
        settings ? settings->sceneObject().GetComponentInChildren<R4OQualitySettingsUIBehaviour>(true) : nullptr;
    if (panel) panel->sceneObject().SetActive(!panel->sceneObject().activeSelf());
}

}  // namespace client
