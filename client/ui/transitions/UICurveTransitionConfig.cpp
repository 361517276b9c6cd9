#include "client/ui/transitions/UICurveTransitionConfig.h"

#include "client/ui/transitions/runners/ChildrenRunners.h"
#include "client/ui/transitions/runners/LayoutRunners.h"
#include "client/ui/transitions/runners/UICurveFadeAndTranslation.h"
#include "client/ui/transitions/runners/UICurveVerticalLayoutGroupUDLRRunner.h"

namespace client {

std::unique_ptr<UITransitionRunner> UICurveTransitionConfig::CreateRunner() const {
    using enum TransitionType;
    switch (transitionType) {
        case GridLayoutGroupCellSize:
            return std::make_unique<UICurveTransitionGridLayoutGroupRunner>(transitionType);
        case VerticalLayoutGroupSpace:
            return std::make_unique<UICurveVerticalLayoutGroupSpaceRunner>(transitionType);
        case ChildrenFader:
            return std::make_unique<UICurveChildrenFader>(transitionType);
        case HorizontalLayoutGroupSpace:
            return std::make_unique<UICurveHorizontalLayoutGroupSpaceRunner>(transitionType);
        case ChildrenLocalScaler:
            return std::make_unique<UICurveChildrenScaler>(transitionType);
        case FadeAndTranslation:
            return std::make_unique<UICurveFadeAndTranslation>(transitionType);
        case VerticalLayoutGroupUDLR:
            return std::make_unique<UICurveVerticalLayoutGroupUDLRRunner>(transitionType);
        case ChildrenAnchoredPosition:
            return std::make_unique<UICurveChildrenAnchoredPosition>(transitionType);
        case None:
            break;
    }
    return nullptr;
}

}  // namespace client
