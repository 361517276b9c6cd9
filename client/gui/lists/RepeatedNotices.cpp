// Which notices of the system the small chat panel leaves out: kinds that aren't meant for it, and what comes again
// too soon.
#include "client/gui/lists/CSGUIChatBoxList.h"
#include "client/ui/text/ChatTexts.h"
#include "engine/core/Time.h"

namespace client {

bool CSGUIChatBoxList::IsLeftOut(int type) {
    const std::optional<ChatTexts::NoticeRule> rule = ChatTexts::FindNotice(type);
    if (!rule) return false;
    if (!rule->isShowInSimpleChat) return true;
    if (rule->simpleChatCD <= 0) return false;
    const double now = Time::realTime();
    double& next = SimpleChatCD[type];
    if (now < next) return true;
    next = now + rule->simpleChatCD;
    return false;
}

}  // namespace client
