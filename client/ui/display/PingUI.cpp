// The display of the latency.
#include "client/frame/MsgDispatcher.h"
#include "client/net/ConnectionState.h"
#include "client/ui/display/NumberScroll.h"
#include "engine/ui/text/AnyText.h"

namespace client {

void PingUI::Awake() {
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_PING_CHANGE, {this, &PingUI::ChangeText});
    ChangeText();
}
void PingUI::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_PING_CHANGE, {this, &PingUI::ChangeText});
}
void PingUI::ChangeText(const Variant::List&) {
    if (!ping) return;
    const int time = std::clamp(int(ConnectionState::PingTime), 1, 400);
    if (auto* text = dynamic_cast<AnyText*>(ping.get())) text->SetText(fmt::format("{}ms", time));
    ping->SetColor(time < 30 ? Color{0, 1, 0, 1} : time < 400 ? Color::white : Color{1, 0, 0, 1});
}

}  // namespace client
