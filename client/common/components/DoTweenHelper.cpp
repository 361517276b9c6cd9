#include "client/common/components/DoTweenHelper.h"

#include "engine/ui/RectTransform.h"

namespace client {

TweenFilter DoTweenHelper::Meant(const Variant& targetOrId) {
    if (targetOrId.isText()) return {.id = targetOrId.As<std::string>()};
    // Stands in for a destroyed or missing target, so that no tween matches. Null would match all tweens.
    struct Nobody : Object {};
    static const Object& nobody = *new Nobody;
    const auto* target = targetOrId.As<Object*>();
    return {.target = target ? target : &nobody};
}

Component* DoTweenHelper::AddComponent(const Type& type, SceneObject* go) {
    if (!go) return nullptr;
    Component* present = go->GetComponent(type);
    return present ? present : &go->AddComponent(type);
}

bool DoTweenHelper::SetOnComplete(const std::string& id, const std::function<void()>& callback) {
    std::vector<Tween> found = Tweens::Matching({.id = id});
    for (Tween& tween : found) tween.OnComplete(callback);
    return !found.empty();
}

std::shared_ptr<DoTweenHelper> DoTweenHelper::Begin(Tween tween, Callback OnStart, Callback OnComplete) {
    tween.OnStart(std::move(OnStart)).OnComplete(std::move(OnComplete));
    auto helper = std::make_shared<DoTweenHelper>();
    helper->tween = tween;
    return helper;
}

std::shared_ptr<DoTweenHelper> DoTweenHelper::DoScale(SceneObject* go, const Vec3& v3, float dur, Callback OnStart,
                                                      Callback OnComplete) {
    if (go) RectTransform::Of(*go).SetLocalScale(Vec3::one * 0.01f);
    return DoScaleback(go, v3, dur, std::move(OnStart), std::move(OnComplete));
}

std::shared_ptr<DoTweenHelper> DoTweenHelper::DoScaleback(SceneObject* go, const Vec3& v3, float dur, Callback OnStart,
                                                          Callback OnComplete) {
    if (!go) return nullptr;
    return Begin(Tweens::Scale(RectTransform::Of(*go), v3, dur), std::move(OnStart), std::move(OnComplete));
}

std::shared_ptr<DoTweenHelper> DoTweenHelper::DOMove(SceneObject* go, const Vec3& form, const Vec3& to, float dur,
                                                     Callback OnStart, Callback OnComplete) {
    if (!go) return nullptr;
    RectTransform& node = RectTransform::Of(*go);
    node.SetAnchoredPosition(form.xy());
    return Begin(Tweens::MoveLocal(node, to, dur), std::move(OnStart), std::move(OnComplete));
}

}  // namespace client
