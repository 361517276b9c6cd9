#include "client/gamestate/ai/AIMachines.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/gamestate/ai/pet/AIPetFollowStateManager.h"
#include "client/gamestate/ai/pet/AIPetStateManager.h"
#include "client/gamestate/ai/player/AIManagerPlayerNormalAttack.h"
#include "client/gamestate/ai/player/AIManagerPlayerUseSkill.h"
#include "client/gamestate/ai/player/AIPlayerStateHook.h"
#include "client/net/eEntityType.h"

namespace client {
namespace {

void BeginLife(AIStateManagerGroup& mind, Creature& creature, float awareRange) {
    for (int i = 0; AIStateManager* machine = mind.GetManager(i); ++i) machine->AverageAwareRange = awareRange;
    mind.SetOwner(creature);
}

void SetUpPet(AIStateManagerGroup& mind, Creature& pet, bool isNew) {
    if (isNew) {
        mind.AddManager<AIPetFollowStateManager>();
        mind.AddManager<AIPetStateManager>();
    }
    BeginLife(mind, pet, PetAIParams::Of(pet).Get_awareRange());
    mind.ChangeManager(1, true);
    const EntityConfig* config = EntityDefines::entityConfig();
    const PetJsonConfig* settings = config ? config->FindPetJsonConfig(int(pet.petKind())) : nullptr;
    const int aggressive = settings ? settings->option_aggressive : -1;
    for (int machine : {0, 1})
        if (aggressive >= 0) mind.SetAIOption(machine, AIDefines::option_aggressive, aggressive);
}

// Gives a player its state machines, in the order of AIManagerType.
void SetUpPlayer(AIStateManagerGroup& mind, Creature& creature, bool isNew) {
    const auto* player = dynamic_cast<const PlayerAvatar*>(&creature);
    if (!player) return;
    if (isNew) {
        mind.AddManager<AIManagerPlayerUseSkill>();
        mind.AddManager<AIManagerPlayerNormalAttack>();
        mind.AddManager<AIPlayerStateHook>();
    }
    BeginLife(mind, creature, player->AverageAwareRange);
}

}  // namespace

void ProvideAIMachines() {
    AIStateManagerGroup::ProvideMachines(TYPE_MAIN_PLAYER, SetUpPlayer);
    for (int kind : {TYPE_PLAYER_PET, TYPE_PET, TYPE_PET_ROBOT}) AIStateManagerGroup::ProvideMachines(kind, SetUpPet);
}

}  // namespace client
