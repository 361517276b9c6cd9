#include "client/gui/screen/UIAdaption.h"

#include "engine/render/Render.h"

namespace client {

namespace {
Vec2 Screen() {
    return {float(Render::screenWidth()), float(Render::screenHeight())};
}
}  // namespace

void UIAdaption::Adaption() {
    const Vec2 growth = Screen() / orgSize;
    const float scale = std::max(isCaculateMin ? std::min(growth.x, growth.y) : std::max(growth.x, growth.y), minValue);
    transform().SetLocalScale({scale * mSize.x, scale * mSize.y, 0});
}

void UILocation::Location() {
    const Vec2 place = Screen() * rateXY;
    transform().SetLocalPosition({place.x, place.y, 0});
}

}  // namespace client
