// The settings of a transition, shared by many components: its type and duration.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class UITransitionRunner;

enum class TransitionType {
    None = 0,
    GridLayoutGroupCellSize = 1,
    VerticalLayoutGroupSpace = 2,
    ChildrenFader = 3,
    HorizontalLayoutGroupSpace = 4,
    ChildrenLocalScaler = 5,
    FadeAndTranslation = 6,
    VerticalLayoutGroupUDLR = 7,
    ChildrenAnchoredPosition = 8
};
BOOST_DESCRIBE_ENUM(TransitionType, None, GridLayoutGroupCellSize, VerticalLayoutGroupSpace, ChildrenFader,
                    HorizontalLayoutGroupSpace, ChildrenLocalScaler, FadeAndTranslation, VerticalLayoutGroupUDLR,
                    ChildrenAnchoredPosition)

// The frame callback in which a transition advances.
enum class UpdateTiming { FromConfig = 0, Update = 1, LateUpdate = 2 };
BOOST_DESCRIBE_ENUM(UpdateTiming, FromConfig, Update, LateUpdate)

// Yes: the first state is shown in the call that starts the transition, not in the next frame.
enum class ForceUpdateOnEnableMode { No = 0, Yes = 1 };
BOOST_DESCRIBE_ENUM(ForceUpdateOnEnableMode, No, Yes)

class UITransitionConfig : public Asset {
public:
    TransitionType transitionType = TransitionType::None;
    ForceUpdateOnEnableMode forceUpdateOnEnable = ForceUpdateOnEnableMode::No;
    float preferDuration = 1;
    UpdateTiming preferUpdateTiming = UpdateTiming::Update;
    std::string desc;  // note by the author

    // Creates the runner that executes this type of transition. Returns null for an unknown type.
    virtual std::unique_ptr<UITransitionRunner> CreateRunner() const = 0;

    BOOST_DESCRIBE_CLASS(UITransitionConfig, (Asset),
                         (transitionType, forceUpdateOnEnable, preferDuration, preferUpdateTiming, desc), (), ())
};

}  // namespace client
