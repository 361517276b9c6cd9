/*
 * Computes a panel's place in screen pixels from an icon's position, then converts it to a world
 * position. The quarter of the screen decides the direction: right of an icon in the left half,
 * left of one in the right half. Panel and icon sizes are multiplied by the manager's canvas scale
 * to match the screen, and the height is limited so that the panel's far edge stays on it.
 */
#include "client/gui/layout/CSGUIAutoLayout.h"
#include "client/gui/kit/CSGUIManager.h"
#include "engine/render/Render.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void CSGUIAutoLayout::LocateAtCenter() {
    if (self_transform && parent_transform) self_transform->SetPosition(parent_transform->position());
}

int CSGUIAutoLayout::GetQuadrant(const Vec3& p) {
    const float x = float(Render::screenWidth() / 2), y = float(Render::screenHeight() / 2);
    if (p.x > x && p.y < y) return 1;
    if (p.x > x && p.y > y) return 2;
    return p.x < x && p.y > y ? 3 : 0;
}

static Vec2 CanvasScale() {
    const CSGUIManager* manager = CSGUIManager::Instance();
    return manager ? manager->CanvasScaleValue() : Vec2::one;
}

void CSGUIAutoLayout::MoveTo(const Vec2& screen) {
    const RectTransform* plane = self_transform->parentRect();
    const Canvas* canvas = Canvas::Above(*self_transform);
    // If the point can't be converted, the panel stays where it is. Its depth is kept in either
    // case.
    if (const auto at =
            ScreenPlace::ToWorld(plane ? *plane : *self_transform, screen, canvas ? canvas->camera() : nullptr))
        self_transform->SetPosition({at->x, at->y, self_transform->position().z});
}

void CSGUIAutoLayout::AutoLayoutByPosition(const Vec3& p) {
    if (!self_transform) return;
    const Vec2 scale = CanvasScale(), half = self_transform->size() * scale * 0.5f;
    const int quadrant = GetQuadrant(p);
    const float link = IsShowLinkPanel ? LayoutSize : 0;
    Vec2 at;
    // At scale 1 on 1920 x 1080, a 300 x 400 panel for an icon at (1500, 200) gets x = 1500 - 47 -
    // 150 - 220 = 1083 and y = min(353, 880) = 353.
    at.x = quadrant == 0 || quadrant == 3 ? p.x + scale.x * IconHeight / 2 + half.x
                                          : p.x - scale.x * IconWidth / 2 - half.x - scale.x * link;
    if (quadrant <= 1)
        at.y = std::min(p.y - scale.x * IconWidth / 2 + half.y, float(Render::screenHeight()) - half.y);
    else
        at.y = std::max(p.y + scale.x * IconHeight / 2 - half.y, half.y);
    MoveTo(at);
}

void CSGUIAutoLayout::AutoLayoutByAnchor(const Vec3& p) {
    if (!self_transform) return;
    const Vec2 scale = CanvasScale();
    const float height = self_transform->size().y * scale.y;
    const int quadrant = GetQuadrant(p);
    const bool isLeft = quadrant == 0 || quadrant == 3, isLow = quadrant <= 1;
    const Vec2 corner{isLeft ? 0.0f : 1.0f, isLow ? 0.0f : 1.0f};
    self_transform->SetAnchors(corner, corner);
    // Must precede MoveTo, which places the pivot.
    self_transform->SetPivot(corner);
    Vec2 at;
    at.x = isLeft ? p.x + scale.y * slotItemHeight / 2
                  : p.x - scale.x * slotItemWidth / 2 - scale.x * (IsShowLinkPanel ? linkPanelWidth : 0);
    // The pivot is at the bottom here: a panel 700 high for y = 500 gets min(453, 380) = 380, and
    // its top meets 1080.
    if (isLow)
        at.y = std::min(p.y - scale.x * slotItemWidth / 2, float(Render::screenHeight()) - height);
    else
        at.y = std::max(p.y + scale.y * slotItemHeight / 2 - 10, height);
    MoveTo(at);
}

}  // namespace client
