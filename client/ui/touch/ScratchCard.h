// An image that can be scratched off to reveal what lies below it.
//
//     card.ScratchHole({120, 40});                 // pixels of the picture, from its lower left corner
//     card.progressChanged.Add([](float share) { if (share > 0.6f) OpenPrize(); });
//
// Dragging scratches along the finger's path.
#pragma once

#include "client/Common.h"
#include "engine/core/Signal.h"
#include "engine/math/Curve.h"
#include "engine/render/Image.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

class ScratchCard : public RawImage, public PointerDownHandler, public InitializeDragHandler, public DragHandler {
public:
    float brushSize = 24;  // diameter in pixels
    Vec2 brushScale = Vec2::one;
    Signal<void(float share)> progressChanged;

    void ScratchHole(const Vec2& pixel);
    void ScratchLine(const Vec2& from, const Vec2& to);
    void Clear();  // restores the whole picture
    void Fill();   // removes the whole picture
    float progress() const;
    void UpdateProgress() { progressChanged.Fire(progress()); }
    Vec2 surfaceSize() const { return {float(surface_.width), float(surface_.height)}; }

    void Awake() override;
    void OnPointerDown(PointerEventData& event) override;
    void OnInitializeDrag(PointerEventData& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEventData& event) override;
    BOOST_DESCRIBE_CLASS(ScratchCard, (RawImage), (brushSize, brushScale), (), ())

private:
    std::optional<Vec2> PixelAt(const Vec2& screen, const Camera* camera) const;
    void Show(const PixelRect& part);
    PixelRect whole() const { return {0, 0, surface_.width, surface_.height}; }

    Image surface_;                 // the picture without the parts that were scratched off
    std::vector<uint8_t> opacity_;  // the original alpha of each pixel
    size_t erased_ = 0;             // number of erased pixels
};

// Makes a ScratchCard usable by scripts: reports the progress in percent by the event EVT_UPDATE_SCRATCH_PROGRESS, and
// can scratch by itself.
class ScratchCardOspreyCompoment : public Component {
public:
    Ref<ScratchCard> manager;
    AnimationCurve curve;  // path of the automatic stroke: its height for each x, both from 0 to 1 across the picture
    float Speed = 0.5f;    // strokes a second
    float Scale = 1;       // scale of the brush

    void StartAuto();
    void StopAuto() { isDraw = false; }
    void Clear();
    void Fill();

    void Start() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(ScratchCardOspreyCompoment, (Component),
                         (manager, curve, Speed, Scale, StartAuto, StopAuto, Clear, Fill), (), ())

private:
    void Progress_OnProgress(float progress);

    float startTime = 0;
    bool isDraw = false;
};

}  // namespace client
