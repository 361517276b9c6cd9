#include "client/ui/transitions/TransitionTypes.h"

#include "client/ui/transitions/UICurveTransitionConfig.h"
#include "client/ui/transitions/UITransition.h"
#include "client/ui/transitions/UITransitionBriskListManager.h"
#include "client/ui/transitions/tweens/EnableTweens.h"
#include "client/ui/transitions/tweens/SequenceTween.h"
#include "client/ui/transitions/tweens/TouchDoTweenEvent.h"
#include "client/ui/transitions/tweens/TweenUITransition.h"
#include "client/ui/transitions/tweens/TweenValue.h"
#include "client/ui/transitions/tweens/UITweenTransition.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterTransitionTypes() {
    Register<UITransition>("UITransition").Property<&UITransition::killTime>("killTime");
    Register<AnimatorUITransition>("AnimatorUITransition");
    Register<TweenUITransition>("TweenUITransition");
    Register<UITweenTransition>("UITweenTransition");
    Register<UITweenTransitionConfig>("UITweenTransitionConfig");
    Register<UITransitionBriskBehaviour>("UITransitionBriskBehaviour")
        .Property<&UITransitionBriskBehaviour::normalizedTime, &UITransitionBriskBehaviour::SetNormalizedTime>(
            "normalizedTime");
    Register<UITransitionBriskListManager>("UITransitionBriskListManager");
    Register<UICurveTransitionConfig>("UICurveTransitionConfig");
    Register<UICurveTransitionConfig_UDLR>("UICurveTransitionConfig_UDLR");
    Register<SequenceTween>("SequenceTween");
    Register<SequenceTweenController>("SequenceTweenController");
    Register<UITransitionDOTweenConfig>("UITransitionDOTweenConfig");
    Register<UITransitionDOTweenCanvasGroupAlpha>("UITransitionDOTweenCanvasGroupAlpha");
    Register<UITransitionDOTweenScale>("UITransitionDOTweenScale");
    Register<TweenFloat>("TweenFloat");
    Register<TouchDoTweenEvent>("TouchDoTweenEvent");
    Register<UIDOTweenAnimData>("UIDOTweenAnimData");
    OfferToScripts<UITransitionBriskBehaviour>();
    OfferToScripts<UITransitionBriskListManager>();
}

}  // namespace client
