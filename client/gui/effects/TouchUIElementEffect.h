// Plays an animation where the interface is touched. A few animation players are used in turn.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"

namespace client {

class TouchUIElementEffect : public SharedSingletonBehaviour<TouchUIElementEffect> {
public:
    int m_MaxEffectCount = 4;  // at most one animation player more than this is created; then the oldest one is reused
    Ref<SpriteAnimationPlayer> m_SpriteAnimationPlayerPrefab;
    int m_TouchUIElementCanvasIndex = 13;  // index of the canvas on which the animation is drawn
    int playId = 0;                        // number of the animation

    void Play(const Vec2& screenPos);
    // Plays the animation at a screen position. Does nothing if there is no instance.
    static void PlayAt(const Vec2& screenPos) {
        if (TouchUIElementEffect* effect = Instance()) effect->Play(screenPos);
    }

    BOOST_DESCRIBE_CLASS(TouchUIElementEffect, (Component),
                         (m_MaxEffectCount, m_SpriteAnimationPlayerPrefab, m_TouchUIElementCanvasIndex, playId, Play),
                         (), ())

private:
    SpriteAnimationPlayer* NextPlayer();
    // the animation players, the one that was started first at the front
    std::deque<Ref<SpriteAnimationPlayer>> m_Queue;
};

}  // namespace client
