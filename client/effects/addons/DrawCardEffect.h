// Animates a card being turned over: it folds, swaps its faces and unfolds.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class DrawCardEffect : public Component {
public:
    void Draw(SceneObject* face, bool active, float duration);
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(DrawCardEffect, (Component), (Draw), (), ())

private:
    // objects to switch on or off while the card is folded, in this order
    std::vector<std::pair<Ref<SceneObject>, bool>> faces_;
};

}  // namespace client
