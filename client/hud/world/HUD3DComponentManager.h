// Creates and moves the overhead displays in the scene, for entities whose options ask for them, and finds out which of
// their buttons was tapped. HUDMaker.h explains how displays are created and returned.
#pragma once

#include "client/hud/HUDMaker.h"
#include "client/hud/world/HUD3DComponent.h"
#include "client/hud/world/HUD3DComponent2DTitle.h"
#include "engine/math/Curve.h"

namespace client {

class HUD3DComponentManager : public HUDMaker<HUD3DComponentManager, HUD3DComponent> {
public:
    Strong<HUD3DComponent2DTitleAsset> m_HUD3DComponent2DTitleAsset;
    AnimationCurve m_DistanceAlphaCurve;  // alpha of a display, by its distance in metres
    // factor for the scale of all displays, by the camera's field of view in degrees
    AnimationCurve scaleForFovCurve;

    // Creates a display for `target` from the template for the kind of creature `index`, or returns null if there is no
    // manager. If the creature speaks, its speech bubble on the screen uses the template for the same kind.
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
