// The canvas of all overhead displays on the screen: names, bars, speech bubbles. It moves them late in each frame and
// draws near ones over distant ones. HUDMaker.h explains how displays are created and returned.
#pragma once

#include "client/hud/HUDMaker.h"
#include "client/hud/overhead/HUDComponent.h"
#include "engine/core/Claimed.h"

namespace client {

class HUDCanvas : public HUDMaker<HUDCanvas, HUDComponent> {
public:
    int uiCameraIndex = 0;
    std::vector<Ref<Transform>> m_HUDSubCanvas;  // indexed by EntityKeyGameObjectValue::canvasIndex

    // hides all displays while the claim is held; they stay assigned to their creatures
    void Pause(Claim<bool>& claim);

    void Awake() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(HUDCanvas, (HUDMaker), (uiCameraIndex, m_HUDSubCanvas), (), ())

private:
    struct ZSort {
        float distance = 0;  // squared distance to the camera
        int index = 0;
        HUDComponent* sign;
    };
    Transform& ParentOf(int canvasIndex) override;
    void Sort();

    std::vector<ZSort> m_ZSort;  // the displays placed in this frame; only used while they are sorted
    std::vector<Transform*> m_Sorted;
    float m_ZSortTimePass = 0;
};

}  // namespace client
