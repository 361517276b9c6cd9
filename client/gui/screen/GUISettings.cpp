/*
 * Hands the interface's settings to their manager and evens out the scaling of the canvas layers.
 */
#include "client/gui/screen/GUISettings.h"

#include "client/gui/kit/CSGUIManager.h"
#include "engine/ui/CanvasScaler.h"

namespace client {

void GUISettings::Awake() {
    // Set first, so that Instance() already returns these settings while the manager applies them.
    instance_ = this;
    if (CSGUIManager* manager = CSGUIManager::Instance()) manager->Apply(*this);
}

void InitCanvasScalerScript::InitCanvasScaler() {
    const GUISettings* settings = GetComponent<GUISettings>();
    const auto scalerOf = [](const Ref<Transform>& layer) {
        return layer ? layer->GetComponent<CanvasScaler>() : nullptr;
    };
    const CanvasScaler* first = settings && !settings->UICanvas.empty() ? scalerOf(settings->UICanvas[0]) : nullptr;
    if (!first) return;
    // Of five layers, those at 1, 2 and 3 are changed; of two, none is.
    for (size_t i = 1; i + 1 < settings->UICanvas.size(); ++i) {
        CanvasScaler* scaler = scalerOf(settings->UICanvas[i]);
        if (!scaler) continue;
        scaler->scaleMode = first->scaleMode;
        scaler->referenceResolution = first->referenceResolution;
        scaler->matchMode = first->matchMode;
        scaler->referencePixelsPerUnit = first->referencePixelsPerUnit;
    }
}

}  // namespace client
