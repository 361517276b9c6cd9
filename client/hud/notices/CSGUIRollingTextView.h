// Lines that rise through an area. Their scale and alpha depend on their height.
//
//     view.ReciveMessage("Strength +3");
#pragma once

#include "client/Common.h"
#include "engine/math/Curve.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

class ITextArea {
public:
    virtual std::string text() const = 0;
    virtual void SetText(const std::string& text) = 0;
    virtual float alpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;
    virtual float preferredHeight() = 0;
    virtual float preferredWidth() = 0;
    virtual Vec3 anchoredPosition() const = 0;
    virtual void SetAnchoredPosition(const Vec3& position) = 0;
    virtual Vec3 localScale() const = 0;
    virtual void SetLocalScale(const Vec3& scale) = 0;
    virtual void OnRecycle() = 0;

protected:
    ~ITextArea() = default;
};

class CSGUIRollingText : public Component, public ITextArea {
public:
    Ref<CanvasGroup> m_CanvasGroup;
    Ref<TextMeshGraphic> m_Text;
    Ref<RectTransform> m_Background;  // the line's frame, which moves and scales
    Vec2 m_BackgroundSizeOffset = {};

    std::string text() const override { return m_Text->text(); }
    void SetText(const std::string& text) override;
    float alpha() const override { return m_CanvasGroup->alpha(); }
    void SetAlpha(float alpha) override { m_CanvasGroup->SetAlpha(alpha); }
    float preferredHeight() override { return m_Text->preferredHeight() + m_BackgroundSizeOffset.y; }
    float preferredWidth() override { return m_Text->preferredWidth() + m_BackgroundSizeOffset.x; }
    Vec3 anchoredPosition() const override {
        const Vec2 at = m_Background->anchoredPosition();
        return {at.x, at.y, 0};
    }
    void SetAnchoredPosition(const Vec3& position) override {
        m_Background->SetAnchoredPosition({position.x, position.y});
    }
    Vec3 localScale() const override { return m_Background->localScale(); }
    void SetLocalScale(const Vec3& scale) override { m_Background->SetLocalScale(scale); }
    void OnRecycle() override { SetLocalScale(Vec3::zero); }

    BOOST_DESCRIBE_CLASS(CSGUIRollingText, (Component), (m_CanvasGroup, m_Text, m_Background, m_BackgroundSizeOffset),
                         (), ())
};

class CSGUIRollingTextView : public Component {
public:
    Ref<SceneObject> textPrefab;
    // a line's alpha and scale, by its height: 0 at the lower edge, 1 at the upper one
    AnimationCurve fadeCurve, scaleCurve;
    float flowSpeed = 128;  // units a second
    float gap = 0;          // distance between two lines
    int maxMessgeDisplay = 1;

    void ReciveMessage(const std::string& text) { m_MessageQueue.push_back(text); }
    void Reset();
    void Test() { ReciveMessage("hello world"); }

    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUIRollingTextView, (Component),
                         (textPrefab, fadeCurve, scaleCurve, flowSpeed, gap, maxMessgeDisplay, ReciveMessage, Reset,
                          Test),
                         (), ())

private:
    float Height() const { return RectTransform::Of(sceneObject()).size().y; }
    void CreateNext();
    ITextArea& TakeLine();
    bool Rise(ITextArea& line);  // moves the line up; returns false when it has reached the upper edge
    void Recycle(ITextArea& line);

    std::vector<Ref<ITextArea>> m_TextList, m_TextPool;  // m_TextList: oldest line first
    std::deque<std::string> m_MessageQueue;
};

}  // namespace client
