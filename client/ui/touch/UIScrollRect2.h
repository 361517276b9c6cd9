// The scroll view of a message list. While the user reads older messages, new ones are held back; they appear once the
// user is back at the end, whether by dragging, by a flick or by the mouse wheel.
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/ScrollRect.h"

namespace client {

class UIScrollRect2 : public ScrollRect {
public:
    bool IsNotAppendChatBox = false;
    Delegate<void()> showNewMessages;  // called when the user is back at the end; adds the messages that were held back

    void OnDrag(PointerEventData& event) override {
        ScrollRect::OnDrag(event);
        Look();
    }
    void OnScroll(PointerEventData& event) override {
        ScrollRect::OnScroll(event);
        Look();
    }
    void LateUpdate() override {
        ScrollRect::LateUpdate();
        if (!dragging()) FollowAtTheEnd();
    }

    BOOST_DESCRIBE_CLASS(UIScrollRect2, (ScrollRect), (), (), ())

private:
    void Look() {
        if (Normalized(1) > 0) IsNotAppendChatBox = true;
        FollowAtTheEnd();
    }
    void FollowAtTheEnd() {
        if (!IsNotAppendChatBox || Normalized(1) > 0) return;
        IsNotAppendChatBox = false;
        if (showNewMessages) showNewMessages();
    }
};

}  // namespace client
