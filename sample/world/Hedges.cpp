// Hedges grow across paths, where a map's data tell of barriers: every minute they wither or grow again.
#include "client/scene/objects/SESceneData.h"
#include "engine/json/Records.h"
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

enum : uint8_t { Obstacles = 10, ObstacleChanged = 11 };
constexpr int stepsBetween = 600;  // ten a second

// As far as it matters here.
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

// Who waits there hears of it.
void GameWorld::GrowHedges() {
    constexpr uint8_t news = 1;
    constexpr float heard = 10;
    for (Hedge& hedge : hedges_) {
        // Its time runs while somebody is there: who comes first finds it standing.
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
