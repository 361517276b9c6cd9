#pragma once

namespace client {

// Registers the classes of this folder that scripts can use: attribute records, packets and the network itself.
void RegisterNetTypes();
// Makes these classes available to the current Lua state.
void BindNetTypes();

}  // namespace client
