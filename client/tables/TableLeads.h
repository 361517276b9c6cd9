#pragma once

namespace client {

// Registers which columns contain ids or names of other content, such as effects. The packer checks content with it;
// the game never calls it.
void RegisterTableLeads();

}  // namespace client
