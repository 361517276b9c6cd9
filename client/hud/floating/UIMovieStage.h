// Smaller things around signs and floating texts.
#pragma once

#include "client/common/components/LifetimeComponents.h"
#include "client/gui/display/CSGUIImage.h"

namespace client {

// A name with its picture, which goes by itself.
class CSGUIHUDEntryName : public DelayKillSelf {
public:
    Ref<CSGUIImage> Icon;
    void SetIcon(const std::string& name) { Icon->SetIcon(name); }
    BOOST_DESCRIBE_CLASS(CSGUIHUDEntryName, (DelayKillSelf), (Icon, SetIcon), (), ())
};

// A film's stage. Floating texts that stand on it outlive it.
class UIMovieStage : public Component {
public:
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(UIMovieStage, (Component), (), (), ())
};

}  // namespace client
