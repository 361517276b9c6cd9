// Small components that developers put on objects: what is shown, and what an entity holds.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

// Shows developers' controls where the configuration says so.
class ReleaseDebugUICtrl : public Component {
public:
    std::string enableKey;
    std::vector<Ref<SceneObject>> UIList;
    void Start() override;
    BOOST_DESCRIBE_CLASS(ReleaseDebugUICtrl, (Component), (enableKey, UIList), (), ())
};

// An entity's values as texts, for whoever looks at it.
class DebugEntityAttr : public Component {
public:
    std::vector<std::string> attrKeyValueList;
    void Start() override;
    BOOST_DESCRIBE_CLASS(DebugEntityAttr, (Component), (attrKeyValueList), (), ())
};

// Two buttons of a developer's screen.
class GMDebug : public Component {
public:
    void CineMapCameraEasyInputViewActive();
    void QualityViewActive();
    BOOST_DESCRIBE_CLASS(GMDebug, (Component), (CineMapCameraEasyInputViewActive, QualityViewActive), (), ())
};

}  // namespace client
