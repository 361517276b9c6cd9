// A played effect, as its users see it. They keep its handle: the object is reused.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

// Loop: until somebody stops it. Once and Custom: until its particles are gone.
enum class LifeTimeType { Loop = 0, Once = 1, Custom = 2 };
BOOST_DESCRIBE_ENUM(LifeTimeType, Loop, Once, Custom)

class EffectObjectBase : public Component {
public:
    int m_Handle = -1;
    // Told once, when its particles have come.
    std::function<void(SceneObject&)> onAssetLoadFinishAction;
    virtual SceneObject* renderObject() const { return nullptr; }  // these particles
    // Ends softly; `detaching` takes it off its parent first.
    virtual void RequestSleep(bool detaching) {}

    BOOST_DESCRIBE_CLASS(EffectObjectBase, (Component), (), (), ())
};

class EffectObject : public EffectObjectBase {
public:
    BOOST_DESCRIBE_CLASS(EffectObject, (EffectObjectBase), (), (), ())
};

}  // namespace client
