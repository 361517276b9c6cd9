#pragma once

namespace client {

// Where the columns of the tables lead. Only who checks content needs it: the game never calls this.
void RegisterTableLeads();

}  // namespace client
