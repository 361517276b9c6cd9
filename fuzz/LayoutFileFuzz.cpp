// Applies a device's layout file to a window. Whatever the file contains, it may only move UI elements.
#include <cstdlib>

#include "client/gui/screen/CSGUIDeviceAutoFit.h"
#include "engine/core/Errors.h"
#include "engine/core/World.h"
#include "engine/files/Bytes.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/RectTransform.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace client;
    static World world;
    // The initializer of the static runs the registration once per process, before the first
    // component is added.
    [[maybe_unused]] static const bool hasTypes = (RegisterInterfaceTypes(), true);
    // Window and title are shared by all inputs, so what one layout moves stays moved for the
    // next.
    static RectTransform& window = SceneObject::Create("window").AddComponent<RectTransform>();
    static SceneObject& title = SceneObject::Create("Title", &window);
    CSGUIDeviceAutoFit::SetCurrentResolution("wide");
    try {
        CSGUIDeviceAutoFit::OnAssetLoadFinish(AsText({data, size}));
    } catch (const Failure&) {
        return 0;
    }
    CSGUIDeviceAutoFit::ApplyResolution("bag.ab", &window.sceneObject());
    // A layout must not detach or reparent the title, so its parent is compared with the window it
    // was created under.
    if (title.transform().parent() != &window) std::abort();
    return 0;
}
