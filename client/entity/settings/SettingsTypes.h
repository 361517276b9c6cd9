#pragma once

namespace client {

// Makes this folder's assets known, so that bundles can hold them; once, at start-up.
void RegisterEntitySettingsTypes();

}  // namespace client
