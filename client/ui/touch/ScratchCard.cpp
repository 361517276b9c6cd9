#include "client/ui/touch/ScratchCard.h"

#include "client/frame/MsgDispatcher.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

// ---- the picture

void ScratchCard::Awake() {
    RawImage::Awake();
    surface_ = texture() ? texture()->Read() : Image(256, 256, color());
    for (size_t i = 3; i < surface_.pixels.size(); i += 4) opacity_.push_back(surface_.pixels[i]);
    SetTexture(Texture::From(surface_, false).get());  // a private copy, since others may show the same picture
}

void ScratchCard::ScratchHole(const Vec2& pixel) {
    const Vec2 radius = brushScale * (brushSize / 2);
    if (!(radius.x > 0) || !(radius.y > 0)) return;
    const int left = std::clamp(ToInt(pixel.x - radius.x), 0, surface_.width),
              right = std::clamp(ToInt(pixel.x + radius.x) + 1, 0, surface_.width),
              low = std::clamp(ToInt(pixel.y - radius.y), 0, surface_.height),
              high = std::clamp(ToInt(pixel.y + radius.y) + 1, 0, surface_.height);
    for (int y = low; y < high; ++y)
        for (int x = left; x < right; ++x) {
            const Vec2 away = (Vec2{float(x) + 0.5f, float(y) + 0.5f} - pixel) / radius;
            uint8_t& opacity = surface_.pixels[size_t(y * surface_.width + x) * 4 + 3];
            if (away.sqrLength() > 1 || opacity == 0) continue;
            opacity = 0;
            ++erased_;
        }
    if (left < right && low < high) Show({left, low, right - left, high - low});
}

void ScratchCard::ScratchLine(const Vec2& from, const Vec2& to) {
    constexpr float most = 256;
    const float step = std::max(brushSize * std::min(brushScale.x, brushScale.y) / 4, 1.0f);
    const int steps = int(std::clamp((to - from).length() / step, 1.0f, most));
    for (int i = 1; i <= steps; ++i) ScratchHole(from + (to - from) * (float(i) / float(steps)));
}

void ScratchCard::Clear() {
    erased_ = 0;
    for (size_t i = 0; i < opacity_.size(); ++i) surface_.pixels[i * 4 + 3] = opacity_[i];
    Show(whole());
}
void ScratchCard::Fill() {
    for (size_t i = 3; i < surface_.pixels.size(); i += 4) surface_.pixels[i] = 0;
    erased_ = opacity_.size();
    Show(whole());
}
// Returns the share of the picture that has been scratched off. Pixels that were transparent from the start don't
// count.
float ScratchCard::progress() const {
    const size_t covered = opacity_.size() - size_t(std::count(opacity_.begin(), opacity_.end(), 0));
    return covered == 0 ? 1 : std::min(float(erased_) / float(covered), 1.0f);
}

void ScratchCard::Show(const PixelRect& part) {
    if (!texture()) return;
    std::vector<uint8_t> pixels;
    pixels.reserve(size_t(part.width * part.height) * 4);
    for (int y = part.y; y < part.y + part.height; ++y) {
        const auto row = surface_.pixels.begin() + (y * surface_.width + part.x) * 4;
        pixels.insert(pixels.end(), row, row + part.width * 4);
    }
    texture()->Write(part, pixels);
}

// ---- touches

std::optional<Vec2> ScratchCard::PixelAt(const Vec2& screen, const Camera* camera) const {
    const std::optional<Vec2> local = ScreenPlace::ToLocal(rectTransform(), screen, camera);
    const Rect rect = rectTransform().rect();
    if (!local || rect.width <= 0 || rect.height <= 0) return std::nullopt;
    return (*local - rect.min()) / rect.size() * surfaceSize();
}
void ScratchCard::OnPointerDown(PointerEventData& event) {
    const std::optional<Vec2> pixel = PixelAt(event.position, event.pressCamera.get());
    if (!pixel) return;
    ScratchHole(*pixel);
    UpdateProgress();
}
void ScratchCard::OnDrag(PointerEventData& event) {
    const Camera* camera = event.pressCamera.get();
    const std::optional<Vec2> from = PixelAt(event.position - event.delta, camera),
                              to = PixelAt(event.position, camera);
    if (!from || !to) return;
    ScratchLine(*from, *to);
    UpdateProgress();
}

// ---- for scripts

void ScratchCardOspreyCompoment::Start() {
    if (!manager) return;
    manager->brushScale = Vec2::one * Scale;
    const Delegate<void(float)> listener{this, &ScratchCardOspreyCompoment::Progress_OnProgress};
    manager->progressChanged.AddUnique(listener);
}
void ScratchCardOspreyCompoment::Progress_OnProgress(float progress) {
    MsgDispatcher::SendMessage(GlobalEventType::EVT_UPDATE_SCRATCH_PROGRESS, {float(RoundHalfEven(progress * 100))});
}

void ScratchCardOspreyCompoment::StartAuto() {
    startTime = Time::time();
    isDraw = true;
}
void ScratchCardOspreyCompoment::Update() {
    if (!isDraw || !manager) return;
    const float share = (Time::time() - startTime) * Speed;
    if (!(share < 1) || Speed <= 0) isDraw = false;
    manager->ScratchHole(Vec2{share, curve.Evaluate(share)} * manager->surfaceSize());
    manager->UpdateProgress();
}

void ScratchCardOspreyCompoment::Clear() {
    if (!manager) return;
    manager->Clear();
    manager->UpdateProgress();
}
void ScratchCardOspreyCompoment::Fill() {
    if (!manager) return;
    manager->Fill();
    manager->UpdateProgress();
}

}  // namespace client
