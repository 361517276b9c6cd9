// The texts of the console's panels. A template may lack some of them.
#pragma once

#include "engine/ui/text/Text.h"

namespace client {

inline void Write(const Ref<engine::Text>& label, const std::string& text) {
    if (label) label->SetText(text);
}

}  // namespace client
