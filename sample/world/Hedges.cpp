// Hedges grow at the barriers of a map. Each minute they wither, which opens the path, or grow again.
#include "client/scene/objects/SESceneData.h"
#include "engine/json/Records.h"
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

enum : uint8_t { Obstacles = 10, ObstacleChanged = 11 };
constexpr int stepsBetween = 600;  // a hedge withers or grows again every minute; there are ten steps a second

// The part of a map's data that is needed here.
struct MapData {
    std::map<int, client::SETriggerRectData> triggetRects;
    BOOST_DESCRIBE_CLASS(MapData, (), (triggetRects), (), ())
};

}  // namespace

void GameWorld::PlantHedges(const engine::fs::path& content) {
    for (const Map& map : maps_) {
        const engine::fs::path file =
            content / fmt::format("scenemap/{}/scene_data.ab/scene_data.scenedata.json", map.scenedataname);
        if (!engine::fs::exists(file)) continue;
        const auto data = engine::ReadJson<MapData>(engine::ReadTextFile(file), file.string());
        for (const auto& [id, rect] : data.triggetRects)
            if (rect.tag == client::SETriggerRectData::Obstacle)
                hedges_.push_back({map.id, id, {(rect.left + rect.right) / 2, (rect.bottom + rect.top) / 2}});
    }
}

Message GameWorld::StandingHedges(int scene) const {
    std::vector<int32_t> ids;
    for (const Hedge& hedge : hedges_)
        if (hedge.scene == scene && hedge.stands) ids.push_back(hedge.id);
    Fields standing;
    standing << uint8_t(ids.size());
    for (int32_t id : ids) standing << id;
    return {barriers, Obstacles, standing};
}

// Lets the hedges wither or grow again when their minute is over. Heroes who wait at a hedge are notified when it
// opens.
void GameWorld::GrowHedges() {
    constexpr uint8_t news = 1;
    constexpr float heard = 10;
    for (Hedge& hedge : hedges_) {
        // The time only runs while somebody is on the map, so that the first visitor finds the hedge closed.
        const bool isSeen = std::any_of(guests_.begin(), guests_.end(), [&](const Guest& guest) {
            return guest.isHere && guest.hero.nature.scene == hedge.scene;
        });
        if (!isSeen || ++hedge.steps % stepsBetween != 0) continue;
        hedge.stands = !hedge.stands;
        TellAll(hedge.scene, {barriers, ObstacleChanged, Fields() << int32_t(hedge.id) << int8_t(hedge.stands)});
        if (hedge.stands) continue;
        for (const Guest& guest : guests_)
            if (guest.isHere && guest.hero.nature.scene == hedge.scene &&
                Distance(guest.hero.place, hedge.place) < heard)
                Notice(guest, news, words_("树篱凋谢了, 路通了"));
    }
}

}  // namespace sample
