#pragma once

#include <string_view>
#include <typeinfo>

namespace client {

// Registers which columns contain ids or names of other content, such as effects. The packer checks content with it;
// the game never calls it.
void RegisterTableLeads();

// Returns whether a row needs a value in this column to have any effect.
bool IsNeeded(const std::type_info& row, std::string_view column);

}  // namespace client
