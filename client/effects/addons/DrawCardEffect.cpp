#include "client/effects/addons/DrawCardEffect.h"

#include "engine/tween/Tween.h"

namespace client {

void DrawCardEffect::Draw(SceneObject* face, bool active, float duration) {
    Tweens::KillAll({.target = &transform()});
    const Vec3 open = transform().localScale();
    Tweens::Scale(transform(), {0, open.y, open.z}, duration)
        .OnComplete([this, open, active, duration, shown = Ref<SceneObject>(face)] {
            if (shown) shown->SetActive(active);
            Tweens::Scale(transform(), {1, open.y, open.z}, duration);
        });
}
void DrawCardEffect::OnDestroy() {
    Tweens::KillAll({.target = &transform()});
}

}  // namespace client
