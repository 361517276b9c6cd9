// Further objects of the character previews: models beside the players, a line, and a canvas that fades.
#include "client/effects/play/EffectObjectBase.h"
#include "client/figures/stage/UIActorOther.h"
#include "client/figures/stage/UIActorScene.h"
#include "engine/core/Attempt.h"
#include "engine/render/effects/LineRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

// ---- further models

// Converts an offset relative to the camera's view (horizontal, vertical, scale) to a local position for children of
// otherRoot.
Vec3 UIActorScene::_CalculateActorPosition(const Vec3& offsetAdjust) {
    const Camera& eye = *actorCamera->cam;
    const float angle = _cameraAngleX * kDegToRad, halfView = std::tan(eye.fieldOfView / 2 * kDegToRad);
    transform().SetLocalEulerAngles({_cameraAngleX, 0, 0});
    const float size = 1 / std::max(offsetAdjust.z * _cameraOffset.z, 0.01f), distance = size / halfView;
    const float aside = (offsetAdjust.x + _cameraOffset.x) * size * eye.aspect();
    const float above = (offsetAdjust.y + _cameraOffset.y) * size;
    return {aside, above * std::cos(angle) - distance * std::sin(angle),
            above * std::sin(angle) + distance * std::cos(angle)};
}

UIActorOther& UIActorScene::ShowOtherObject(int index, const std::string& abName, const Vec3& rotation,
                                            const Vec3& scale) {
    otherRoot->sceneObject().SetActive(true);
    Ref<UIActorOther>& other = _otherDic[index];
    if (!other) {
        SceneObject& holder = SceneObject::Create(fmt::format("UIOther{0}", index), otherRoot.get());
        other = &holder.AddComponent<UIActorOther>();
        other->SetRendererLayer(m_RendererLayer);
    }
    other->sceneObject().SetActive(true);
    other->SetObject(abName);
    other->transform().SetLocal(other->transform().localPosition(), Quat::Euler(rotation), scale);
    return *other;
}
void UIActorScene::ChangeOther(int index, const std::string& abName, const Vec3& pos, const Vec3& rotation,
                               const Vec3& scale) {
    UIActorOther& other = ShowOtherObject(index, abName, rotation, scale);
    other.transform().SetLocalPosition(_CalculateActorPosition(pos));
}
void UIActorScene::SetOther(int index, const std::string& abName, const Vec3& pos, const Vec3& rotation,
                            const Vec3& scale) {
    ShowOtherObject(index, abName, rotation, scale).transform().SetPosition(pos);
}
void UIActorScene::ShowOther(int index, bool isShow) {
    const Ref<UIActorOther>* other = _otherDic.Find(index);
    if (other && *other) (*other)->sceneObject().SetActive(isShow);
}
void UIActorScene::ClearOthers() {
    for (const auto& [index, other] : std::exchange(_otherDic, {}))
        if (other) other->DestroySelf();
}

// ---- a line through given points or through a character's effects

void UIActorScene::SetLine(std::vector<Vec3> points) {
    lineRenderer->SetPositions(std::move(points));
    lineRenderer->SetEnabled(true);
}
void UIActorScene::SetLineByHP(int index, std::vector<std::string> hangPoints) {
    const UIActorPlayer* player = PlainPlayer(index);
    if (!player) return;
    std::vector<Vec3> points;
    for (const std::string& each : hangPoints) {
        const EffectObjectBase* effect = player->GetEffect(each);
        points.push_back(effect ? effect->transform().position() : Vec3());
    }
    _hpNames = std::move(hangPoints);
    _curLineAtIndex = index;
    SetLine(std::move(points));
}

// Moves the points of the line along with the effects that they follow. If an effect has ended, its point stays where
// it is.
void UIActorScene::Update() {
    if (_hpNames.empty() || !lineRenderer || !lineRenderer->enabled()) return;
    const UIActorPlayer* player = PlainPlayer(_curLineAtIndex);
    if (!player) return;
    lineRenderer->SetPositionCount(int(_hpNames.size()));
    for (size_t i = 0; i < _hpNames.size(); ++i)
        if (const EffectObjectBase* effect = player->GetEffect(_hpNames[i]))
            lineRenderer->SetPosition(int(i), effect->transform().position());
}

// ---- the canvas

void UIActorScene::SetCanvasFader(float fade, float duration, std::function<void()> onFaderComplete) {
    const auto before = std::exchange(onCanvasFaded_, nullptr);
    if (m_CanvasFade.isActive() && before) Attempt("the end of a fade", before);
    m_CanvasFade.Kill();  // otherwise the previous fade's completion callback would override the new fade
    onCanvasFaded_ = std::move(onFaderComplete);
    if (auto* canvas = canvasFader->GetComponent<Canvas>()) canvas->SetEnabled(true);
    m_CanvasFade = InterfaceTweens::Fade(*canvasFader, fade, duration);
    m_CanvasFade.OnComplete([self = Ref(this), group = canvasFader, seen = fade > 0] {
        group->blocksRaycasts = seen;
        group->SetInteractable(seen);
        if (auto* canvas = group->GetComponent<Canvas>()) canvas->SetEnabled(seen);
        if (const auto done = self ? std::exchange(self->onCanvasFaded_, nullptr) : nullptr) done();
    });
}

}  // namespace client
