// Small components around overhead displays and floating texts.
#pragma once

#include "client/common/components/LifetimeComponents.h"
#include "client/gui/display/CSGUIImage.h"

namespace client {

// A name with an icon. Its object destroys itself after a while.
class CSGUIHUDEntryName : public DelayKillSelf {
public:
    Ref<CSGUIImage> Icon;
    void SetIcon(const std::string& name) { Icon->SetIcon(name); }
    BOOST_DESCRIBE_CLASS(CSGUIHUDEntryName, (DelayKillSelf), (Icon, SetIcon), (), ())
};

// The stage of a cut-scene. When it is destroyed, the floating texts on it become children of their canvas and stay
// visible.
class UIMovieStage : public Component {
public:
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(UIMovieStage, (Component), (), (), ())
};

}  // namespace client
