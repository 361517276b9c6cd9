// A text with a background that grows with it: speech bubbles, toasts, notices.
//
//     area.SetText("Good morning!");     // the background fits in the same frame
#pragma once

#include "client/Common.h"
#include "client/files/BriskJsonConfig.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/text/Text.h"

namespace client {

class CSGUITextArea : public Component, public IDialogueBackground {
public:
    Ref<Text> mTextComp;
    Ref<RectTransform> mBackgroundRect;
    float mGapX = 1, mGapY = 1;
    bool mFitHorizontal = true, mFitVertical = true;
    float x_offset = 25;  // added to the width of a text that takes several lines

    const std::string& Content() const { return mText; }
    virtual void SetText(const std::string& str);
    Color color() const { return mTextComp ? mTextComp->color() : Color::black; }
    void SetColor(const Color& color);
    // Applies the background of a chat style. An unknown style changes nothing.
    virtual void SetDialogueBG(int chatBGID);
    void SetDialogueBGParam(float gapX, float gapY, float offsetX) override;
    Vec2 GetContentSize() const { return mBackgroundRect ? mBackgroundRect->size() : Vec2(); }

    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(CSGUITextArea, (Component),
                         (mTextComp, mBackgroundRect, mGapX, mGapY, mFitHorizontal, mFitVertical, x_offset, SetText,
                          SetDialogueBG),
                         (), ())

protected:
    virtual void Fit();

private:
    std::string mText;
    int m_chatBGID = -1;
    bool m_Dirty = false;
    std::optional<float> ownHeight_;  // the text's height in the template
};

// Also gives its own object the size of the background.
class CSGUITextAreaContainer : public CSGUITextArea {
public:
    Vec2 SizeOffset = {};
    BOOST_DESCRIBE_CLASS(CSGUITextAreaContainer, (CSGUITextArea), (SizeOffset), (), ())

protected:
    void Fit() override;
};

// Shows a text that its owner provides, such as a log.
class CSGUILogView : public Component {
public:
    std::function<std::string()> refreshFunc;
    void SetText(const std::string& text);
    void RefreshContent() { SetText(refreshFunc ? refreshFunc() : ""); }
    void Awake() override;
    BOOST_DESCRIBE_CLASS(CSGUILogView, (Component), (SetText, RefreshContent), (), ())

private:
    Ref<CSGUITextArea> m_TextArea;
};

}  // namespace client
