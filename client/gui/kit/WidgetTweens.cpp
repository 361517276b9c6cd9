// Tweens of a widget's children. Scripts get an id for each. The tweens are killed with the widget.
#include "client/gui/display/DOTweenProxyExtensions.h"
#include "client/gui/kit/ChildOperations.h"
#include "client/gui/kit/WidgetOperations.h"
#include "engine/core/Errors.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenAnimation.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/AnyText.h"

namespace client {
namespace {

using My = DOTweenProxyExtensions;
using Tweener = My::Tweener;
using Done = Delegate<void()>;

// Common last step of the tweens that return an id. The completion function is attached before the
// widget's cache takes the tween, and the number from the cache is what the script receives.
int Keep(CSGUIWidgetBase& widget, const Tweener& tween, const Done& done) {
    tween->OnComplete(done);
    return widget.AddTweenProxyToCache(tween);
}

// widget:SetChildDOMove(index, end value, seconds, onComplete)
template <auto start>
struct ChildTween;
// Takes the signature of `start` apart: T decides which component the child must have, Value
// becomes the type of the script's end value. Parameters after the duration are filled with
// More(), so an extra bool would be false and scripts can't set it.
template <class T, class Value, class... More, Tweener (*start)(T&, Value, float, More...)>
struct ChildTween<start> {
    static int Start(CSGUIWidgetBase& widget, int index, Value end, float duration, const Done& done) {
        return Keep(widget, start(ChildOperations::Needed<T>(widget, index), end, duration, More()...), done);
    }
};
template <auto start>
void Add(ChildOperations& widget, const char* name) {
    widget.AddPlain(name, &ChildTween<start>::Start, 1);
}

// Scaling tweens also take an ease. The script's number is cast straight to Ease, so the enum's
// values are part of what scripts rely on and can't be renumbered freely.
template <Tweener (*start)(Transform&, float, float)>
int Grow(CSGUIWidgetBase& widget, int index, float end, float duration, const Done& done, int easeType) {
    const Tweener tween = start(ChildOperations::Needed<Transform>(widget, index), end, duration);
    tween->SetEase(Ease(easeType));
    return Keep(widget, tween, done);
}

// ChildTween reads the component type from the first parameter, so this wrapper makes it ask the
// child for a UIImage. Being a single function, it also needs no cast to pick an overload.
Tweener ColorImage(UIImage& image, const Color& end, float duration) {
    return My::DOColor(image, end, duration);
}
Tweener FadeImage(UIImage& image, float end, float duration) {
    return My::DOFade(image, end, duration);
}
// Starts a tween of the child's text and returns its id, or 0 if the child has no text.
template <class Value, Tweener (*start)(Graphic&, Value, float)>
int TweenText(CSGUIWidgetBase& widget, int index, Value end, float duration, const Done& done) {
    // The tween functions want a Graphic, so a text that isn't one ends in 0 as well. No tween
    // starts then, and `done` isn't called.
    auto* text = dynamic_cast<Graphic*>(widget.GetChildAnyText(index));
    return text ? Keep(widget, start(*text, end, duration), done) : 0;
}

// ---- tweens defined in the template

void Control(TweenAnimation& tween, int opCode, int flag) {
    // The bits of `flag` prepare the tween before `opCode` plays it. With opCode 1 and flag 3 it
    // is built, rewound and played forward; with opCode 2 and flag 2 it is only rewound.
    if (flag & 1) tween.Build();
    if (flag & 2) tween.Rewind();
    if (opCode == 0) tween.Play();
    if (opCode == 1) tween.PlayForward();
    if (opCode == -1) tween.PlayBackward();
}

// Controls all tweens with this id, or the first one if the id is empty.
void PlayAnimation(CSGUIWidgetBase& widget, int index, const std::string& id, int opCode, int flag) {
    if (id.empty()) {
        // With three children, 0 to 2 pass; -1 and 3 give an error that names the widget.
        if (index < 0 || index >= int(widget.ChildTransformArray.size()))
            throw OutOfRange(fmt::format("{} has no child {}", widget.name(), index));
        return Control(ChildOperations::Needed<TweenAnimation>(widget, index), opCode, flag);
    }
    // Matches are gathered before the first is played, because playing one may run code that
    // destroys another. Each Ref is therefore tested again just before its use. Only tweens on the
    // child itself are looked at, and an id without a match does nothing.
    std::vector<Ref<TweenAnimation>> meant;
    for (TweenAnimation* each :
         ChildOperations::Needed<Transform>(widget, index).sceneObject().GetComponents<TweenAnimation>())
        if (each->id == id) meant.emplace_back(each);
    for (const Ref<TweenAnimation>& each : meant)
        if (each) Control(*each, opCode, flag);
}

}  // namespace

void OfferWidgetTweens() {
    ChildOperations widget;
    Add<&My::DOMove>(widget, "SetChildDOMove");
    Add<&My::DOLocalMove>(widget, "SetChildDOLocalMove");
    Add<&My::DOLocalMoveX>(widget, "SetChildDOLocalMoveX");
    Add<&My::DOLocalMoveY>(widget, "SetChildDOLocalMoveY");
    Add<&My::DOAnchorPos>(widget, "SetChildDOAnchorPos");
    Add<&My::DOAnchorPosX>(widget, "SetChildDOAnchorPosX");
    Add<&My::DOAnchorPosY>(widget, "SetChildDOAnchorPosY");
    Add<&ColorImage>(widget, "SetChildImageDOColor");
    Add<&FadeImage>(widget, "SetChildImageDOFade");
    // DOFade has several overloads, and a template parameter declared auto can't choose among
    // them; the cast names the one for Graphic.
    Add<(Tweener(*)(Graphic&, float, float))&My::DOFade>(widget, "SetChildGraphicDOFade");
    Add<(Tweener(*)(CanvasGroup&, float, float))&My::DOFade>(widget, "SetChildCanvasGroupDOFade");
    widget.AddPlain("SetChildTextDOColor", &TweenText<const Color&, &My::DOColor>, 1);
    widget.AddPlain("SetChildTextDOFade", &TweenText<float, &My::DOFade>, 1);
    widget.AddPlain("SetChildDOScale", &Grow<&My::DOScale>);
    widget.AddPlain("SetChildDOScaleX", &Grow<&My::DOScaleX>);
    // Written out because the script chooses the rotation mode; ChildTween would fill that
    // parameter with a default value.
    widget.AddPlain(
        "SetChildDOLocalRotate",
        +[](CSGUIWidgetBase& self, int index, const Vec3& end, float duration, RotateMode mode, const Done& done) {
            return Keep(self, My::DOLocalRotate(ChildOperations::Needed<Transform>(self, index), end, duration, mode),
                        done);
        },
        1);
    widget.Add(
        "SetChildSliderDOValue", +[](Slider& slider, float end, float duration, bool snapping) {
            // Started without Keep, so the script gets no id and can't pass a completion function.
            My::DOValue(slider, end, duration, snapping);
        });
    widget.Add("SetChildComponentDOKill", +[](Transform& child, bool complete) { My::DOKill(child, complete); });
    widget.AddPlain("SetChildDOTweenAnimation_DOPlay", PlayAnimation);
}

}  // namespace client
