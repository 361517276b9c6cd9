#include "tools/packing/TeleportRoutes.h"

namespace packing {

using client::teleportconfig;

namespace {

using Place = std::pair<int, int>;  // the ids of a scene and of one of its areas

// If a teleport doesn't name an area, that is the largest one, but the client looks for the routes under the number 0.
constexpr int unnamedArea = 0, largestArea = 1;

Place Departure(const teleportconfig& teleport) {
    return {teleport.fromSceneid, teleport.areaid.size() > 0 ? teleport.areaid[0] : unnamedArea};
}
Place Arrival(const teleportconfig& teleport) {
    return {teleport.toSceneid, teleport.areaid.size() > 1 ? teleport.areaid[1] : unnamedArea};
}

class Search {
public:
    explicit Search(const std::vector<teleportconfig>& teleports) {
        for (const teleportconfig& each : teleports) {
            for (const Place& place : {Departure(each), Arrival(each)}) {
                places_.insert(place);
                if (place.second == unnamedArea) places_.insert({place.first, largestArea});
            }
            departures_[Departure(each)].push_back(&each);
        }
    }
    const std::set<Place>& places() const { return places_; }

    // Returns the places that can be reached from `starts`, nearest first, each with the last teleport on the way
    // there.
    std::vector<std::pair<Place, const teleportconfig*>> Reach(const std::vector<Place>& starts, bool insideScene) {
        cameBy_.clear();
        std::vector<std::pair<Place, const teleportconfig*>> reached;
        const auto add = [&](const Place& place, const teleportconfig* teleport) {
            for (const Place& each : {place, OtherNumberOf(place)})
                if (cameBy_.emplace(each, teleport).second) reached.emplace_back(each, teleport);
        };
        for (const Place& start : starts) add(start, nullptr);
        for (size_t next = 0; next < reached.size(); ++next)
            for (const teleportconfig* teleport : departures_[reached[next].first])
                if (!(insideScene && teleport->isJump())) add(Arrival(*teleport), teleport);
        return reached;
    }
    // Returns the route to a place that the last search has reached.
    std::vector<int> WayTo(Place place, bool onlyJumps) const {
        std::vector<int> way;
        while (const teleportconfig* teleport = cameBy_.at(place)) {
            if (!onlyJumps || teleport->isJump()) way.push_back(teleport->id);
            place = Departure(*teleport);
        }
        std::reverse(way.begin(), way.end());
        return way;
    }

private:
    // Returns the largest area of a scene for its unnamed one, and the reverse. Returns other places as they are.
    Place OtherNumberOf(const Place& place) const {
        const Place other{place.first, place.second == unnamedArea ? largestArea : unnamedArea};
        return place.second <= largestArea && places_.contains(other) ? other : place;
    }

    std::set<Place> places_;
    std::map<Place, std::vector<const teleportconfig*>> departures_;
    std::map<Place, const teleportconfig*> cameBy_;
};

}  // namespace

client::TeleportModel::Routes FindRoutes(const std::vector<teleportconfig>& teleports) {
    Search search(teleports);
    client::TeleportModel::Routes routes;
    std::map<int, std::vector<Place>> scenes;
    for (const Place& place : search.places()) scenes[place.first].push_back(place);
    for (const auto& [scene, parts] : scenes) {
        const auto waysFrom = [&](const std::vector<Place>& starts) {  // by the scene to which they lead
            std::map<int, std::vector<int>> ways;
            for (const auto& [place, teleport] : search.Reach(starts, false))
                // The client also looks for the way to the scene as a whole under the number 0.
                if (place.first != scene && (place.second == unnamedArea || !ways.contains(place.first)))
                    ways[place.first] = search.WayTo(place, true);
            return ways;
        };
        const std::map<int, std::vector<int>> ways = waysFrom(parts);
        for (const auto& [target, way] : ways) routes.push_back({scene, target, 0, 0, way});
        for (const Place& part : parts) {
            for (const auto& [place, teleport] : search.Reach({part}, true))
                if (teleport) routes.push_back({scene, scene, part.second, place.second, search.WayTo(place, false)});
            // Without a way from this area, its route is empty.
            std::map<int, std::vector<int>> own = waysFrom({part});
            for (const auto& [target, way] : ways)
                if (own[target] != way) routes.push_back({scene, target, part.second, 0, own[target]});
            for (const auto& [place, teleport] : search.Reach({part}, false))
                if (std::vector<int> way = search.WayTo(place, true); place.first != scene && way != own[place.first])
                    routes.push_back({scene, place.first, part.second, place.second, std::move(way)});
        }
    }
    return routes;
}

}  // namespace packing
