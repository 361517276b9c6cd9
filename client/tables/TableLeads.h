#pragma once

#include <string_view>
#include <typeinfo>

namespace client {

// Where the columns of the tables lead. Only who checks content needs it: the game never calls this.
void RegisterTableLeads();

// Whether a row does nothing without a value in that column.
bool IsNeeded(const std::type_info& row, std::string_view column);

}  // namespace client
