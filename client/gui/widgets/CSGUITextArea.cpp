#include "client/gui/widgets/CSGUITextArea.h"

namespace client {

void CSGUITextArea::SetText(const std::string& str) {
    if (!mTextComp) return;
    // an empty text still has to replace the template's text
    if (str == mText && (!str.empty() || mTextComp->text().empty())) return;
    mText = str;
    mTextComp->SetText(str);
    m_Dirty = true;
}

void CSGUITextArea::SetColor(const Color& color) {
    if (mTextComp) mTextComp->SetColor(color);
}

void CSGUITextArea::LateUpdate() {
    if (std::exchange(m_Dirty, false)) Fit();
}

void CSGUITextArea::Fit() {
    if (!mBackgroundRect || !mTextComp) return;
    Vec2 size = mBackgroundRect->sizeDelta();
    const float own = mTextComp->rectTransform().sizeDelta().x, wanted = mTextComp->layoutSize(0).preferred;
    if (mFitHorizontal) size.x = own < wanted ? own + x_offset : wanted + mGapX;
    const float height = mTextComp->layoutSize(1).preferred;
    if (mFitVertical) size.y = height + mGapY;
    mBackgroundRect->SetSizeDelta(size);
    if (!mFitVertical) return;
    RectTransform& text = mTextComp->rectTransform();
    if (!ownHeight_) ownHeight_ = text.sizeDelta().y;
    text.SetSizeDelta({text.sizeDelta().x, *ownHeight_});
    if (text.size().y < height) text.SetSize(1, height);  // otherwise its last lines would be missing
}

void CSGUITextArea::SetDialogueBG(int chatBGID) {
    if (chatBGID == m_chatBGID) return;
    m_chatBGID = chatBGID;
    if (const BriskJsonConfig* config = BriskJsonConfig::Instance()) config->SetDialogueBGParam(*this, chatBGID);
}
void CSGUITextArea::SetDialogueBGParam(float gapX, float gapY, float offsetX) {
    mGapX = gapX;
    mGapY = gapY;
    x_offset = offsetX;
    m_Dirty = true;  // the text may stay the same
}

void CSGUITextAreaContainer::Fit() {
    CSGUITextArea::Fit();
    RectTransform& own = RectTransform::Of(sceneObject());
    const Vec2 size = GetContentSize() + SizeOffset;
    own.SetSize(0, size.x);
    own.SetSize(1, size.y);
}

void CSGUILogView::Awake() {
    m_TextArea = sceneObject().GetComponentInChildren<CSGUITextArea>(true);
}
void CSGUILogView::SetText(const std::string& text) {
    if (m_TextArea) m_TextArea->SetText(text);
}

}  // namespace client
