#include "client/script_api/options/HUDOptions.h"

#include "client/entity/world/EntityManager.h"

namespace client {

void HUDOptions::ChangeHUDOption(int entityType, int hp_flag, int name_flag, bool overriding) {
    entity_hud_option* option = HUDInterface::GetOption(entityType);
    if (!option) throw BadArgument(fmt::format("there are no display options for entities of kind {}", entityType));
    TableOf<entity_hud_option>().LetStay(entityType);
    option->overriding = overriding;
    option->name_flag = name_flag;
    option->hp_flag = hp_flag;
    if (EntityManager* world = EntityManager::Instance()) world->RefreshHUDDisplay(entityType);
}

}  // namespace client
