#pragma once

namespace client {

// The rules by which designers set up signs.
void RegisterHUDRuleTypes();

}  // namespace client
