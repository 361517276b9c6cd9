#pragma once

namespace client {

// The classes of this folder that scripts work with: attribute records, packets and the network itself.
void RegisterNetTypes();
// Makes them known to the present script state.
void BindNetTypes();

}  // namespace client
