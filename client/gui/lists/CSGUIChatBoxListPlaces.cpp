// The layout of a message list, and its scrolling to the newest message.
#include "client/gui/lists/CSGUIChatBoxList.h"
#include "engine/core/Attempt.h"

namespace client {

void CSGUIChatBoxList::LateUpdate() {
    const Ref<CSGUIChatBoxList> self = this;
    if (!m_LayoutList.empty()) {
        for (const Ref<CSGUIChatBoxBaseTMP>& box : std::exchange(m_LayoutList, {})) {
            if (!box) continue;
            Attempt("a line of the chat", [&] {
                box->DOLayout();
                if (onChatMessageWillDisplay) onChatMessageWillDisplay(box->chatMessageData());
            });
            if (!self) return;
        }
        Reposition();
    }
    UpdateClip();
}

UIScrollRect2* CSGUIChatBoxList::Reader() {
    Prepare();
    return dynamic_cast<UIScrollRect2*>(ScrollRect.get());
}
bool CSGUIChatBoxList::IsBeingRead() {
    const UIScrollRect2* reader = Reader();
    return reader && reader->IsNotAppendChatBox;
}
void CSGUIChatBoxList::Follow() {
    if (UIScrollRect2* reader = Reader()) reader->IsNotAppendChatBox = false;
}

void CSGUIChatBoxList::Reposition() {
    if (!Content) return;
    float y = 0;
    for (const Ref<RectTransform>& item : ItemList) {
        if (!item) continue;
        item->SetAnchoredPosition({item->anchoredPosition().x, y});
        y -= item->sizeDelta().y;
    }
    const float view = ChatWinScrollViewSize();
    Content->SetSize(1, std::max(-y, view));
    if (!IsBeingRead()) Content->SetAnchoredPosition({Content->anchoredPosition().x, std::max(-y - view, 0.0f)});
    mNeedUpdateClip = true;
}

void CSGUIChatBoxList::ResetScrollRect() {
    if (ScrollRect && !IsBeingRead() && std::abs(ScrollRect->Normalized(1)) > 1e-6f)
        ScrollRect->SetVerticalNormalizedPosition(0);
}

}  // namespace client
