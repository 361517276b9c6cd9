// The root of a map's own objects, "ThisMapOnly": where its ground, lights and levels of detail are, and its fog. After
// the scene has loaded it sets up the scenery below it, a part a frame.
//
//     co_await settings->AfterSceneLoaded(true);
//     R4OMapSettings::Instance()->ResetFogSettings();
#pragma once

#include "client/frame/log/LocalLog.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Signal.h"
#include "engine/render/Material.h"
#include "engine/render/RenderSettings.h"

namespace client {

class R4OMapSettings : public Component {
public:
    Ref<Transform> navMeshRoot, dynamicLightRoot;
    static inline Signal<void()> onAfterSceneLoaded;

    // Of the map that was set up last; none once it has gone.
    static R4OMapSettings* Instance() { return s_Instance.get(); }

    // Once; later calls end at once.
    Sequence AfterSceneLoaded(bool isRuntimeScene);
    // The children "lod1" to "lod4", by their places; none where one is missing.
    const std::array<Ref<Transform>, 4>& mapLODRoot();
    void ResetFogSettings();

    BOOST_DESCRIBE_CLASS(R4OMapSettings, (Component), (navMeshRoot, dynamicLightRoot), (), ())

private:
    // LATER: the environment profile, the key light and the tier's fog distance (rendering).
    void FinishAfterSceneLoaded();

    static inline Ref<R4OMapSettings> s_Instance;
    std::optional<std::array<Ref<Transform>, 4>> m_MapLODRoot;
    std::optional<RenderSettings> fogSettings;
    bool m_HasInvokeAfterSceneLoaded = false;
};

}  // namespace client
