#include "tools/packing/KnownClasses.h"

#include "client/Client.h"
#include "client/tables/TableLeads.h"
#include "engine/Engine.h"
#include "engine/render/BuiltInShaders.h"
#include "engine/ui/InterfaceShaders.h"

namespace packing {

using namespace engine;

void KnowClasses() {
    RegisterEngineTypes();
    BuiltInShaders::Install();
    InterfaceShaders::Install();
    client::InstallClient();
    client::RegisterTableLeads();
}

}  // namespace packing
