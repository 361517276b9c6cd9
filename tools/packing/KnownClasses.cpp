#include "tools/packing/KnownClasses.h"

#include "client/Client.h"
#include "client/tables/TableLeads.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/audio/AudioTypes.h"
#include "engine/behaviour/BehaviourTree.h"
#include "engine/content/AssetKinds.h"
#include "engine/core/Type.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/PhysicsTypes.h"
#include "engine/render/BuiltInShaders.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "engine/sequencer/SequencerTypes.h"
#include "engine/ui/InterfaceKinds.h"
#include "engine/ui/InterfaceShaders.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/video/VideoPlayer.h"

namespace packing {

using namespace engine;

void KnowClasses() {
    RegisterCoreTypes();
    AddContentKinds();
    AddBehaviourKinds();
    AddNavigationKinds();
    Register<NavMeshObstacle>("engine.NavMeshObstacle");
    RegisterAnimationTypes();
    RegisterAudioTypes();
    RegisterPhysicsTypes();
    RegisterSequencerTypes();
    RegisterVideoTypes();
    RegisterRenderTypes();
    AddRenderKinds();
    RegisterInterfaceTypes();
    AddInterfaceKinds();
    BuiltInShaders::Install();
    InterfaceShaders::Install();
    client::InstallClient();
    client::RegisterTableLeads();
}

}  // namespace packing
