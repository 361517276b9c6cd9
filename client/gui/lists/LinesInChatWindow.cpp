// How many lines the chat window shows, and whether it jumps to the newest one.
#include "client/gui/lists/CSGUIChatBoxList.h"
#include "client/ui/touch/UIScrollRect2.h"

namespace client {

bool CSGUIChatBoxList::IsTime(const Ref<RectTransform>& item) {
    return item && item->GetComponent<ChatTimeScript>();
}

void CSGUIChatBoxList::Recycle() {
    const auto messages =
        std::count_if(ItemList.begin(), ItemList.end(), [](const auto& item) { return !IsTime(item); });
    if (messages >= MaxEntry) RecycleAt(0);
}

// A line of time takes the message below it along.
void CSGUIChatBoxList::RecycleAt(int index) {
    const size_t at = size_t(index);
    if (at >= ItemList.size()) return;
    if (IsTime(ItemList[at])) {
        ChatTimeScript& time = *ItemList[at]->GetComponent<ChatTimeScript>();
        ItemList.erase(ItemList.begin() + index);
        std::erase_if(_chatTimeList, [&](const auto& each) { return each.get() == &time; });
        Drop(time);
        Destroy(time.sceneObject());
    }
    if (at >= ItemList.size()) return;
    const Ref<RectTransform> box = ItemList[at];
    ItemList.erase(ItemList.begin() + index);
    CleanAndRecycleChatBox(box.get(), false);
}

// While somebody reads older lines it stays on them.
static bool IsBeingRead(const ScrollRect* scroll) {
    return UIScrollRect2::IsNotAppendChatBox && dynamic_cast<const UIScrollRect2*>(scroll);
}

void CSGUIChatBoxList::ResetScrollRect() {
    if (ScrollRect && !IsBeingRead(ScrollRect.get()) && std::abs(ScrollRect->Normalized(1)) > 1e-6f)
        ScrollRect->SetVerticalNormalizedPosition(0);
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
    if (!IsBeingRead(ScrollRect.get()))
        Content->SetAnchoredPosition({Content->anchoredPosition().x, std::max(-y - view, 0.0f)});
    NeedUpdateClip = true;
}

}  // namespace client
