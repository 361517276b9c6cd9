#include "client/frame/device/WindowComponents.h"

#include "client/frame/MsgDispatcher.h"
#include "engine/core/Errors.h"
#include "engine/platform/DesktopWindow.h"

namespace client {

void PCSetWindowPositionCenter::Awake() {
    const DesktopWindow::Size window = DesktopWindow::size(), screen = DesktopWindow::screenSize();
    DesktopWindow::setPosition((screen.width - window.width) / 2, (screen.height - window.height) / 2);
}

void PCWindowsTitleNameCompoment::Start() {
    DesktopWindow::setTitle(titileName);
}

void MinimumWindowSize::Set(int minWidth, int minHeight) {
    if (minWidth < 0 || minHeight < 0) throw BadArgument("Any component of min size cannot be less than 0");
    s_Enabled = true;
    DesktopWindow::setMinimumSize({minWidth, minHeight});
}

void MinimumWindowSize::Reset() {
    if (std::exchange(s_Enabled, false)) DesktopWindow::setMinimumSize({});
}

void PCWindowsSizeCompoment::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_SEND_CLOSE_PC, {this, &PCWindowsSizeCompoment::Handler});
}

}  // namespace client
