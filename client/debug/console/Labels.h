// Writes a text of the console's panels, which a template may lack.
#pragma once

#include "engine/ui/text/Text.h"

namespace client {

inline void Write(const Ref<engine::Text>& label, const std::string& text) {
    if (label) label->SetText(text);
}

}  // namespace client
