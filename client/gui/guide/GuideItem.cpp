#include "client/gui/guide/GuideItem.h"

#include "engine/core/Log.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

Vec2 GuideItem::GetLocalPosition(const Transform& transform) const {
    if (!m_Canvas) m_Canvas = Canvas::Above(this->transform());
    if (!m_Canvas) return {};
    const RectTransform* rect = RectTransform::From(const_cast<Transform*>(&transform));
    const Vec2 screen = ScreenPlace::Of(this->transform().position(), m_Canvas->camera());
    const auto local = rect ? ScreenPlace::ToLocal(*rect, screen, nullptr) : std::nullopt;
    if (!local) LogError("Guide Target Screen Point To Local Point Failed");
    return local.value_or(Vec2());
}

}  // namespace client
