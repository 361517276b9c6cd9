// Shows where the interface was touched: a few players take turns.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"

namespace client {

class TouchUIElementEffect : public SharedSingletonBehaviour<TouchUIElementEffect> {
public:
    int m_MaxEffectCount = 4;  // one more exists at most
    Ref<SpriteAnimationPlayer> m_SpriteAnimationPlayerPrefab;
    int m_TouchUIElementCanvasIndex = 13;  // the layer that it draws on
    int playId = 0;                        // the animation

    void Play(const Vec2& screenPos);
    // On the one that there is. Nothing without one.
    static void PlayAt(const Vec2& screenPos) {
        if (TouchUIElementEffect* effect = Instance()) effect->Play(screenPos);
    }

    BOOST_DESCRIBE_CLASS(TouchUIElementEffect, (Component),
                         (m_MaxEffectCount, m_SpriteAnimationPlayerPrefab, m_TouchUIElementCanvasIndex, playId, Play),
                         (), ())

private:
    SpriteAnimationPlayer* NextPlayer();
    std::deque<Ref<SpriteAnimationPlayer>> m_Queue;  // the oldest first
};

}  // namespace client
