// Device layouts: whatever the file says, a window has a place afterwards.
#include <cstdlib>

#include "client/ui/screen/CSGUIDeviceAutoFit.h"
#include "engine/core/Errors.h"
#include "engine/core/World.h"
#include "engine/files/Bytes.h"
#include "engine/ui/RectTransform.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace client;
    static World world;
    static RectTransform& window = SceneObject::Create("window").AddComponent<RectTransform>();
    static RectTransform& title = SceneObject::Create("Title", &window).AddComponent<RectTransform>();
    CSGUIDeviceAutoFit::SetCurrentResolution("wide");
    try {
        CSGUIDeviceAutoFit::OnAssetLoadFinish(AsText({data, size}));
    } catch (const Failure&) {
        return 0;
    }
    CSGUIDeviceAutoFit::ApplyResolution("bag.ab", &window.sceneObject());
    for (const RectTransform* each : {&window, &title})
        if (!std::isfinite(each->size().x) || !std::isfinite(each->localPosition().y)) std::abort();
    return 0;
}
