// A line of text, updated in every frame: latency, downloads, loads, memory, version and frame rate.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace engine {
class Text;
}

namespace client {

class StatisticsText : public Component {
public:
    static inline bool globalEnable = false;
    Ref<Text> m_Text;

    void ToggleActive();
    void Update() override;

    BOOST_DESCRIBE_CLASS(StatisticsText, (Component), (m_Text, ToggleActive), (), ())

private:
    std::string sb;  // a member to reuse its memory
};

}  // namespace client
