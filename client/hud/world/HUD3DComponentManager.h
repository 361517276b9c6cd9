// Makes and moves the signs that stand in the scene, for entities whose record asks for them, and finds out which of
// their buttons a tap meets. HUDMaker.h tells how they come and go.
#pragma once

#include "client/hud/HUDMaker.h"
#include "client/hud/world/HUD3DComponent.h"
#include "client/hud/world/HUD3DComponent2DTitle.h"
#include "engine/math/Curve.h"

namespace client {

class HUD3DComponentManager : public HUDMaker<HUD3DComponentManager, HUD3DComponent> {
public:
    Strong<HUD3DComponent2DTitleAsset> m_HUD3DComponent2DTitleAsset;
    AnimationCurve m_DistanceAlphaCurve;  // over metres
    AnimationCurve scaleForFovCurve;      // over degrees

    // One that also borrows from the canvas by that number, not by 0.
    static HUD3DComponent* LinkActor(IHUDComponentTarget& target, int index);
    void Pause() { sceneObject().SetActive(false); }
    void Resume() { sceneObject().SetActive(true); }

    const AnimationCurve& distanceAlphaCurve() const { return m_DistanceAlphaCurve; }
    float hudMaxScale() const { return m_HUDMaxScale; }

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(HUD3DComponentManager, (HUDMaker),
                         (m_HUD3DComponent2DTitleAsset, m_DistanceAlphaCurve, scaleForFovCurve), (), ())

private:
    Transform& ParentOf(int canvasIndex) override { return canvasIndex < 0 ? transform() : *m_SpawnPool->group(); }

    float m_HUDMaxScale = 1;
};

}  // namespace client
