// The kinds of creatures, under the names by which pools and factory know them.
#pragma once

namespace client {
void RegisterKindTypes();
}
