// The list of messages: while its reader looks at older lines, newer ones wait.
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/ScrollRect.h"

namespace client {

class UIScrollRect2 : public ScrollRect {
public:
    static inline bool IsNotAppendChatBox = false;
    // Shows what arrived meanwhile. The chat sets it.
    static inline std::function<void()> showNewMessages = [] {};

    void OnDrag(PointerEventData& event) override {
        ScrollRect::OnDrag(event);
        const bool isAmongOlder = Normalized(1) > 0;
        if (std::exchange(IsNotAppendChatBox, isAmongOlder) && !isAmongOlder) showNewMessages();
    }

    BOOST_DESCRIBE_CLASS(UIScrollRect2, (ScrollRect), (), (), ())
};

}  // namespace client
