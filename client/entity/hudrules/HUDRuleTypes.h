#pragma once

namespace client {

// Registers the types of the rules for overhead displays.
void RegisterHUDRuleTypes();

}  // namespace client
