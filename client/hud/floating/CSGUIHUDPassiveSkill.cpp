#include "client/hud/floating/CSGUIHUDPassiveSkill.h"

#include "client/gui/display/CSGUIImage.h"
#include "client/tables/Language.h"
#include "client/tables/SharedTable.h"
#include "client/tables/SkillTables.h"
#include "engine/math/Random.h"
#include "engine/text/Number.h"
#include "engine/text/Text.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void CSGUIHUDPassiveSkill::SetText(const std::string& text) {
    const std::optional<int> id = ParseNumber<int>(text);
    const skillconfig* skill = id ? FindRow<skillconfig>(*id) : nullptr;
    if (id && !skill) LogWarning("a passive skill can't be shown: there is no skill {}", *id);
    if (!skill) return;
    CSGUIImage* icon = _iconImg ? _iconImg->GetComponent<CSGUIImage>() : nullptr;
    if (icon && skill->textFlow > 0 && !_iconName.empty())
        icon->SetIcon(fmt::format("{}{}", _iconName, skill->textFlow));
    for (int i = 0; i < int(_txtList.size()); ++i) {
        TextMeshGraphic* each = _txtList[size_t(i)].get();
        if (!each) continue;
        const bool isMeant = skill->textFlow == i + 1;
        each->sceneObject().SetActive(isMeant);
        if (isMeant) each->SetText(Language::Translate(skill->name));
    }
}

void CSGUIHUDPassiveSkill::SetBornPosition(const Vec3& pos, float) {
    if (Dot(pos, pos) >= 1e-10f) _bornCenterPos = pos;
}

void CSGUIHUDPassiveSkill::StartTween() {
    Random& chance = Random::Shared();
    RectTransform& moving = *m_TweenTransform;
    const Vec3 born = _bornCenterPos + Vec3(chance.Range(-_bornPosRange.x, _bornPosRange.x),
                                            chance.Range(-_bornPosRange.y, _bornPosRange.y), 0);
    moving.SetLocalPosition(born);
    moving.SetLocalScale(Vec3::one * _initScale);
    if (!_canvasGroup) return Despawn();
    _canvasGroup->SetAlpha(1);
    Tween fade = InterfaceTweens::Fade(*_canvasGroup, 0, _fadeDuration);
    // The callback is set on this tween, not on the sequence: if the banner is destroyed, this tween ends without
    // calling back, but the sequence would still call the destroyed banner.
    fade.OnComplete([this] { Despawn(); });
    m_PackSequence.Kill();
    m_PackSequence = Tweens::NewSequence()
                         .Append(Tweens::Scale(moving, Vec3::one, _scaleDuration).SetEase(Ease::OutBack))
                         .Append(Tweens::MoveLocal(moving, EndPosition(born), _moveDuration))
                         .Append(fade);
}

// Returns a random end position for the banner. If the horizontal offset is small, the vertical one is larger, so that
// the banner always moves a visible distance.
Vec3 CSGUIHUDPassiveSkill::EndPosition(const Vec3& from) const {
    Random& chance = Random::Shared();
    const float x = chance.Range(_offsetXRange.x, _offsetXRange.y);
    const float more = x < _bornPosRange.x ? _bornPosRange.y : 0;
    const float y = chance.Range(_offsetYRange.x + more, _offsetYRange.y + more);
    return {from.x + (_flowXType == FlowType::Add ? x : -x), from.y + (_flowYType == FlowType::Add ? y : -y), 0};
}

void CSGUIHUDPassiveSkill::OnDespawnToSpawnPool() {
    m_PackSequence.Kill();
    for (const Ref<TextMeshGraphic>& each : _txtList)
        if (each) each->SetText("");  // otherwise an unknown skill would show the previous skill's name
    CSGUIHUDController::OnDespawnToSpawnPool();
}

}  // namespace client
