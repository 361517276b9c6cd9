// What the sample adds to the client: what scripts ask about the device, voice messages, and a hand that plays.
#pragma once

namespace sample {

// The classes that its templates and scripts know by name. Once, after `InstallClient`.
void InstallPlay();

}  // namespace sample
