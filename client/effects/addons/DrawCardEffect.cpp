#include "client/effects/addons/DrawCardEffect.h"

#include "engine/core/TransformClaim.h"
#include "engine/tween/Tween.h"

namespace client {

void DrawCardEffect::Draw(SceneObject* face, bool active, float duration) {
    Tweens::KillAll({.target = &transform()});
    faces_.emplace_back(face, active);
    const Vec3 open = ScaleClaim::Own(transform());
    Tweens::Scale(transform(), {0, open.y, open.z}, duration).OnComplete([this, open, duration] {
        for (const auto& [each, isShown] : std::exchange(faces_, {}))
            if (each) each->SetActive(isShown);
        Tweens::Scale(transform(), {1, open.y, open.z}, duration);
    });
}
void DrawCardEffect::OnDestroy() {
    Tweens::KillAll({.target = &transform()});
}

}  // namespace client
