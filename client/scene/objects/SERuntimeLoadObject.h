// How the objects that a map brings in are switched. Each holds its bundle as long as it lives. Content chooses one of
// the richer kinds; the plain one only remembers what it was told.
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

// A piece of the map: the whole object, or only what is drawn and moves of it, which is cheaper for large ones.
class SERuntimeMapObject : public SERuntimeLoadObject {
public:
    bool m_useSetActive = false, m_withAnimator = false;

    void SetObjActive(bool active) override;

    BOOST_DESCRIBE_CLASS(SERuntimeMapObject, (SERuntimeLoadObject), (m_useSetActive, m_withAnimator), (), ())

private:
    std::vector<Claim<bool>> off_;  // what its author switched off is so again when it comes back
};

// An effect. Its controller, if it has one, lets it die down before it goes.
class SERuntimeParticleSystem : public SERuntimeLoadObject {
public:
    void SetObjActive(bool active) override;
    // Not while it dies down: who comes back by then wakes it.
    bool IsObjActive() const override { return m_isObjectActive && sceneObject().activeSelf(); }

    BOOST_DESCRIBE_CLASS(SERuntimeParticleSystem, (SERuntimeLoadObject), (), (), ())

private:
    bool isFirst_ = true;
};

}  // namespace client
