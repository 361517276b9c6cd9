// Displays an error on the screen when start-up fails instead of leaving it frozen: an exception while the client
// installs, updates or loads. Also displays the messages of `GameLogger::ShowErrorBox` until the UI provides its own
// error box.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace engine {
class Text;
}

namespace client {

class StartTrouble : public Component {
public:
    void Awake() override;
    void OnDestroy() override;
    // Displays the message until the next scene.
    void Show(const std::string& reason);
    BOOST_DESCRIBE_CLASS(StartTrouble, (Component), (), (), ())

private:
    int listener_ = 0;
    Ref<Text> shown_;
};

}  // namespace client
