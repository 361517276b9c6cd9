#pragma once

namespace client {

// Registers this folder's asset types, so that bundles can contain them. Called once at start-up.
void RegisterEntitySettingsTypes();

}  // namespace client
