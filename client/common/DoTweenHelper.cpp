#include "client/common/DoTweenHelper.h"

namespace client {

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
    if (go) go->transform().SetLocalScale(Vec3::one * 0.01f);
    return DoScaleback(go, v3, dur, std::move(OnStart), std::move(OnComplete));
}

std::shared_ptr<DoTweenHelper> DoTweenHelper::DoScaleback(SceneObject* go, const Vec3& v3, float dur, Callback OnStart,
                                                          Callback OnComplete) {
    if (!go) return nullptr;
    return Begin(Tweens::Scale(go->transform(), v3, dur), std::move(OnStart), std::move(OnComplete));
}

std::shared_ptr<DoTweenHelper> DoTweenHelper::DOMove(SceneObject* go, const Vec3& form, const Vec3& to, float dur,
                                                     Callback OnStart, Callback OnComplete) {
    if (!go) return nullptr;
    Transform& node = go->transform();
    node.SetLocalPosition({form.x, form.y, node.localPosition().z});
    return Begin(Tweens::MoveLocal(node, to, dur), std::move(OnStart), std::move(OnComplete));
}

}  // namespace client
