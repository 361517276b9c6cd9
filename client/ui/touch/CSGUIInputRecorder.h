// Catches clicks on its object, and lists everything that lies below the click. The objects below don't get the click.
// The recorder's object is inactive until it is needed.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

class CSGUIInputRecorder : public SharedSingletonBehaviour<CSGUIInputRecorder>, public PointerClickHandler {
public:
    // everything below the last click, front to back, without the recorder itself
    std::vector<RaycastResult> clickResult;

    void Awake() override {
        SharedSingletonBehaviour::Awake();
        sceneObject().SetActive(false);
    }
    void PassEvent(const PointerEventData& event) {
        clickResult.clear();
        if (!EventSystem::current()) return;
        EventSystem::current()->RaycastAll(event.position, clickResult);
        const SceneObject* met = event.pointerCurrentRaycast.object.get();
        const auto own = std::find_if(clickResult.begin(), clickResult.end(),
                                      [&](const RaycastResult& hit) { return hit.object.get() == met; });
        if (own != clickResult.end()) clickResult.erase(own);
    }
    void OnPointerClick(PointerEventData& event) override { PassEvent(event); }

    BOOST_DESCRIBE_CLASS(CSGUIInputRecorder, (Component), (), (), ())
};

}  // namespace client
