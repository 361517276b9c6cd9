// A start that stops half-way says so on the screen, instead of standing still: an exception while the client installs,
// updates or loads. `GameLogger::ShowErrorBox` ends here, too, until somebody has a nicer box.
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
    // Until the next scene.
    void Show(const std::string& reason);
    BOOST_DESCRIBE_CLASS(StartTrouble, (Component), (), (), ())

private:
    int listener_ = 0;
    Ref<Text> shown_;
};

}  // namespace client
