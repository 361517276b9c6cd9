#include "client/gui/effects/TouchUIElementEffect.h"

#include "client/gui/kit/CSGUIManager.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "engine/core/Instantiate.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

SpriteAnimationPlayer* TouchUIElementEffect::NextPlayer() {
    std::erase(m_Queue, nullptr);  // removes animation players that have been destroyed
    Ref<SpriteAnimationPlayer> player;
    if (int(m_Queue.size()) > m_MaxEffectCount) {
        player = m_Queue.front();
        m_Queue.pop_front();
    } else if (m_SpriteAnimationPlayerPrefab) {
        player = &Instantiate(*m_SpriteAnimationPlayerPrefab, {.parent = &transform()});
        player->sceneObject().SetActive(true);
    }
    if (player) m_Queue.push_back(player);
    return player.get();
}

void TouchUIElementEffect::Play(const Vec2& screenPos) {
    CSGUIManager* manager = CSGUIManager::Instance();
    if (!manager || !SpriteConfig::Instance().GetSpriteAnimationLookup()) return;
    const RectTransform& layer = RectTransform::Of(manager->GetUICanvas(m_TouchUIElementCanvasIndex).sceneObject());
    const Canvas* canvas = Canvas::Above(layer);
    SpriteAnimationPlayer* player = NextPlayer();
    if (!player) return;
    if (const auto at = ScreenPlace::ToWorld(layer, screenPos, canvas ? canvas->camera() : nullptr)) {
        player->transform().SetPosition(*at);
        const Vec3 local = player->transform().localPosition();
        player->transform().SetLocalPosition({local.x, local.y, 0});
    }
    player->PlayNumber(playId);
}

}  // namespace client
