// What designers prepare once and many transitions use: which movement it is, how long it takes.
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

// In which pass of the frame it moves.
enum class UpdateTiming { FromConfig = 0, Update = 1, LateUpdate = 2 };
BOOST_DESCRIBE_ENUM(UpdateTiming, FromConfig, Update, LateUpdate)

// Yes: it shows its first state in the call that starts it.
enum class ForceUpdateOnEnableMode { No = 0, Yes = 1 };
BOOST_DESCRIBE_ENUM(ForceUpdateOnEnableMode, No, Yes)

class UITransitionConfig : public Asset {
public:
    TransitionType transitionType = TransitionType::None;
    ForceUpdateOnEnableMode forceUpdateOnEnable = ForceUpdateOnEnableMode::No;
    float preferDuration = 1;
    UpdateTiming preferUpdateTiming = UpdateTiming::Update;
    std::string desc;  // for its authors

    // None for a kind that nobody can play.
    virtual std::unique_ptr<UITransitionRunner> CreateRunner() const = 0;

    BOOST_DESCRIBE_CLASS(UITransitionConfig, (Asset),
                         (transitionType, forceUpdateOnEnable, preferDuration, preferUpdateTiming, desc), (), ())
};

}  // namespace client
