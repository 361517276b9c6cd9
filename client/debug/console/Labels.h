// Sets the text of a label in the console's panels. Does nothing if the panel's template lacks this label.
#pragma once

#include "engine/ui/text/Text.h"

namespace client {

inline void Write(const Ref<engine::Text>& label, const std::string& text) {
    if (label) label->SetText(text);
}

}  // namespace client
