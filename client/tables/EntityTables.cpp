#include "client/tables/EntityTables.h"

#include "engine/core/Log.h"
#include "engine/json/Records.h"

namespace client {
namespace {

float SquaredMetres(int centimetres) {
    float metres = centimetres * 0.01f;
    return metres * metres;
}

}  // namespace

void entity_hud_option::DoneRead(const std::string&) {
    for (const entity_hud_option_entity_conf& item : entity_conf)
        if (!entity_dict.emplace(item.id, item).second)
            throw DuplicateKey(fmt::format("entity_hud_option {}: entity {} stands twice", id, item.id));
    entity_conf = nullptr;
}

void pet_common_config::DoneRead(const std::string&) {
    SharedTargetAware = shared_target_aware * 0.01f;
    RetargetPlayerRadius = SquaredMetres(retarget_player_radius);
    if (follow_skill_radius.size() < 2)
        return LogError("pet_common_config {}: follow_skill_radius has {} of 2 values", id, follow_skill_radius.size());
    MinTeleportRange = SquaredMetres(follow_skill_radius[0]);
    MaxTeleportRange = SquaredMetres(follow_skill_radius[1]);
}

void camera_config::DoneRead(const std::string&) {
    if (!jsonData.empty()) userData = ReadJson<camera_user_data>(jsonData, fmt::format("camera {}", id));
}

}  // namespace client
