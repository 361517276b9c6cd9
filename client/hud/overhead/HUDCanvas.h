// The canvas of everything that stands over heads: names, bars, bubbles. It moves all of them late in each frame, and
// lets the nearer ones cover the others. HUDMaker.h tells how they come and go.
#pragma once

#include "client/hud/HUDMaker.h"
#include "client/hud/overhead/HUDComponent.h"
#include "engine/core/Claimed.h"

namespace client {

class HUDCanvas : public HUDMaker<HUDCanvas, HUDComponent> {
public:
    int uiCameraIndex = 0;
    std::vector<Ref<Transform>> m_HUDSubCanvas;  // by a template's canvasIndex

    // Nothing is drawn; the links stay.
    void Pause(Claim<bool>& claim);  // while it lasts

    void Awake() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(HUDCanvas, (HUDMaker), (uiCameraIndex, m_HUDSubCanvas), (), ())

private:
    struct ZSort {
        float distance = 0;  // to the camera, squared
        int index = 0;
        HUDComponent* sign;
    };
    Transform& ParentOf(int canvasIndex) override;
    void Sort();

    std::vector<ZSort> m_ZSort;  // of those placed in this frame, while they are sorted
    std::vector<Transform*> m_Sorted;
    float m_ZSortTimePass = 0;
};

}  // namespace client
