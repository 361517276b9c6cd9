// A card that is turned over: it folds, swaps its face and unfolds.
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
    std::vector<std::pair<Ref<SceneObject>, bool>> faces_;  // to be switched once it is folded, in this order
};

}  // namespace client
