// Small components that developers add to objects, to show controls or the data of an entity.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

// Shows the objects in UIList if the configuration's value for `enableKey` is true, and hides them otherwise.
class ReleaseDebugUICtrl : public Component {
public:
    std::string enableKey;
    std::vector<Ref<SceneObject>> UIList;
    void Start() override;
    BOOST_DESCRIBE_CLASS(ReleaseDebugUICtrl, (Component), (enableKey, UIList), (), ())
};

// Holds the attributes of an entity as texts, for inspection.
class DebugEntityAttr : public Component {
public:
    std::vector<std::string> attrKeyValueList;
    void Start() override;
    BOOST_DESCRIBE_CLASS(DebugEntityAttr, (Component), (attrKeyValueList), (), ())
};

// For two buttons on a developer's screen: one shows the panel with sliders for the camera's speed, the other shows or
// hides the panel with the quality settings.
class GMDebug : public Component {
public:
    void CineMapCameraEasyInputViewActive();
    void QualityViewActive();
    BOOST_DESCRIBE_CLASS(GMDebug, (Component), (CineMapCameraEasyInputViewActive, QualityViewActive), (), ())
};

}  // namespace client
