#include "client/tables/EntityTables.h"

#include "engine/core/Attempt.h"
#include "engine/json/Json.h"
#include "engine/json/Records.h"

namespace client {
namespace {

float SquaredMetres(int centimetres) {
    float metres = centimetres * 0.01f;
    return metres * metres;
}

// Turns {"x": 1, "y": 2, "z": 3}, as some tools write coordinates, into [1, 2, 3].
void ListCoordinates(boost::json::object& effect) {
    for (const char* member : {"positon", "rotation", "scale"}) {
        boost::json::value* place = effect.if_contains(member);
        if (!place || !place->is_object()) continue;
        boost::json::array numbers;
        for (const char* axis : {"x", "y", "z"}) {
            const boost::json::value* number = place->get_object().if_contains(axis);
            numbers.push_back(number ? *number : boost::json::value(0));
        }
        *place = std::move(numbers);
    }
}

camera_user_data ReadCameraExtras(std::string_view text, const std::string& name) {
    boost::json::value extras = ParseJson(text, name);
    boost::json::value* effects = extras.is_object() ? extras.get_object().if_contains("effectList") : nullptr;
    if (effects && effects->is_array())
        for (boost::json::value& effect : effects->get_array())
            if (effect.is_object()) ListCoordinates(effect.get_object());
    return ReadJson<camera_user_data>(WriteJson(extras), name);
}

}  // namespace

void entity_hud_option::DoneRead(const std::string&) {
    for (const entity_hud_option_entity_conf& item : entity_conf)
        if (!entity_dict.emplace(item.id, item).second)
            LogError("entity_hud_option {}: entity {} is listed twice; only the first entry is used", id, item.id);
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
    if (!jsonData.empty())
        Attempt("further settings of a row",
                [&] { userData = ReadCameraExtras(jsonData, fmt::format("camera {}", id)); });
}

}  // namespace client
