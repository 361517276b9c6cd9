// Defines how an object that was loaded by the map is shown and hidden. It keeps its bundle loaded. This base class
// only stores the state; content uses one of the subclasses.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/scene/objects/ISceneObj.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/SceneObject.h"

namespace client {

class SERuntimeLoadObject : public AssetRefHolderBrisk, public ISceneObj {
public:
    void SetObjActive(bool active) override { m_isObjectActive = active; }
    bool IsObjActive() const override { return m_isObjectActive; }
    void DestroyObj() override { Destroy(sceneObject()); }

    BOOST_DESCRIBE_CLASS(SERuntimeLoadObject, (AssetRefHolderBrisk), (SetObjActive), (), ())

protected:
    bool m_isObjectActive = true;
};

// A piece of scenery. Hides either the whole object or only its renderers and animators, which is cheaper for large
// objects. Walls should only hide their renderers: otherwise, they don't stop the camera while they are behind it.
class SERuntimeMapObject : public SERuntimeLoadObject {
public:
    bool m_useSetActive = false, m_withAnimator = false;

    void SetObjActive(bool active) override;

    BOOST_DESCRIBE_CLASS(SERuntimeMapObject, (SERuntimeLoadObject), (m_useSetActive, m_withAnimator), (), ())

private:
    // disable the renderers and animators while the object is hidden; claims, so that those disabled by the author stay
    // disabled
    std::vector<Claim<bool>> off_;
};

// A particle effect. If it has a ParticleSystemController, existing particles fade out before the object is
// deactivated.
class SERuntimeParticleSystem : public SERuntimeLoadObject {
public:
    void SetObjActive(bool active) override;
    // Returns whether the effect is shown. Returns false as soon as its particles begin to fade out, so that showing it
    // again restarts it.
    bool IsObjActive() const override { return m_isObjectActive && sceneObject().activeSelf(); }

    BOOST_DESCRIBE_CLASS(SERuntimeParticleSystem, (SERuntimeLoadObject), (), (), ())

private:
    bool isFirst_ = true;
};

}  // namespace client
