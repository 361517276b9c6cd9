// The banner that announces a skill by name: it appears enlarged, shrinks, moves away and fades out. The canvas passes
// the skill's id to SetText(). SetBornPosition() takes a position on the canvas, not in the world.
#pragma once

#include "client/hud/floating/CSGUIHUDController.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class CSGUIHUDPassiveSkill : public CSGUIHUDController {
public:
    enum class FlowType { Add = 1, Sub = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(FlowType, Add, Sub)

    Ref<CanvasGroup> _canvasGroup;  // if null, the banner disappears immediately
    // one text per style; the skill's `textFlow` is the number of the style, counted from 1
    std::vector<Ref<TextMeshGraphic>> _txtList;
    Ref<UIImage> _iconImg;
    std::string _iconName = "skillFlow_";
    float _initScale = 2.5f;
    Vec3 _bornCenterPos{-150, -90, 0};
    Vec2 _bornPosRange{50, 50}, _offsetXRange{50, 150}, _offsetYRange{50, 150};
    float _scaleDuration = 0.3f, _moveDuration = 0.7f, _fadeDuration = 0.1f;
    FlowType _flowXType = FlowType::Sub, _flowYType = FlowType::Sub;

    void SetText(const std::string& text) override;
    // Sets where the banner appears. If `pos` is zero, the previous position is used again, which is at first the
    // template's `_bornCenterPos`.
    void SetBornPosition(const Vec3& pos, float canvasPostionZ) override;
    void SetDirection(const Vec3&) override {}
    void StartTween() override;
    bool OnUpdate() override { return true; }

    void OnDespawnToSpawnPool() override;

    BOOST_DESCRIBE_CLASS(CSGUIHUDPassiveSkill, (CSGUIHUDController),
                         (_canvasGroup, _txtList, _iconImg, _iconName, _initScale, _bornCenterPos, _bornPosRange,
                          _offsetXRange, _offsetYRange, _scaleDuration, _moveDuration, _fadeDuration, _flowXType,
                          _flowYType),
                         (), ())

private:
    Vec3 EndPosition(const Vec3& from) const;

    Tween m_PackSequence;
};

}  // namespace client
