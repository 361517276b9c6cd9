// Searches for nearby entities and returns their script tables.
#include "client/entity/casts/SkillCondition.h"
#include "client/entity/world/EntityWorld.h"
#include "client/script_api/custom/Export.h"
#include "client/script_api/custom/LuaCustomExport.h"

namespace client {

using script::Get;

// Returns the creature's script table or, if it has none, a list of six values that describe it.
static ScriptTable TableOf(const Creature& creature) {
    if (ScriptTable own = creature.GetLuaTable()) return own;
    ScriptTable summary = ScriptTable::New();
    const Vec3 place = creature.GetPosition3D();
    // Scripts can tell these values apart only by position, so their order has to stay.
    summary.Set(1, creature.handle());
    summary.Set(2, creature.entityID());
    summary.Set(3, creature.entityType());
    summary.Set(4, place.x);
    summary.Set(5, place.y);
    summary.Set(6, place.z);
    return summary;
}

static int PushClosest(lua_State* state, const Creature* found, float distance) {
    // An entity without a script table counts as not found, unlike in TableOf, which describes it
    // by a list. The script then gets neither a table nor a distance.
    const ScriptTable table = found ? found->GetLuaTable() : ScriptTable();
    if (!table) return 0;
    script::Push(state, table);
    script::Push(state, distance);
    return 2;
}

// Pushes the entities that skills of the source could hit, the nearest first. The shape lies around the source or in
// front of it. `next` is the index of the arguments that follow those of the shape: ignoreDead, ignoreSelf, simple.
static int PushHits(lua_State* state, ColliderType type, int next,
                    const std::function<void(ActorEasyCollider2D&, const Vec3&)>& shape) {
    Creature* source = TheEntityWorld().FindEntity(Get<int64_t>(state, 1));
    const int camps = Get<int>(state, 2);
    // The flags are read before the source is tested, so a wrong flag raises an error even when
    // there is no source.
    const bool ignoreDead = Get<bool>(state, next), ignoreSelf = Get<bool>(state, next + 1),
               simple = Get<bool>(state, next + 2);
    if (!source) return 0;
    auto filter = SkillCondition::GetCollideFilterCondition(*source, camps, ignoreDead, ignoreSelf, 0, -1);
    std::vector<CollideInfo> hits;
    // The shape is set on the source's own collider, which DoCollide then tests, so this must come
    // first. The callback gets the source's current position.
    shape(source->actorEasyCollider2D(), source->GetPosition3D());
    source->actorEasyCollider2D().DoCollide(type, filter, CollideSort::Distance, hits, filter.targetMax);
    // Without hits the script gets no result instead of an empty list.
    if (hits.empty()) return 0;
    ScriptTable list = ScriptTable::New();
    int count = 0;
    for (const CollideInfo& hit : hits) {
        ScriptTable entry = TableOf(*hit.entity);
        if (!simple) {
            // The height is dropped from the direction, so that of the hit doesn't affect the
            // angle: a way of (3, 5, 4) is compared with the forward direction as (3, 0, 4).
            const Vec3 way = hit.entity->GetPosition3D() - source->GetPosition3D();
            ScriptTable detailed = ScriptTable::New();
            detailed.Set(1, entry);
            detailed.Set(2, source->Distance2D(*hit.entity));
            detailed.Set(3, Angle(source->GetForward(), Vec3{way.x, 0, way.z}));
            // In the detailed form an entry is {table, distance, angle}; in the simple form it is
            // the table itself.
            entry = detailed;
        }
        // Incremented first, so the list begins at 1, as is usual in Lua, and keeps the order of
        // the hits without gaps.
        list.Set(++count, entry);
    }
    script::Push(state, list);
    return 1;
}

void LuaCustomExport::BindSearches() {
    Export<1>("FindEntity", [](lua_State* state) {
        const Creature* found = TheEntityWorld().FindEntity(Get<int64_t>(state, 1));
        const ScriptTable table = found ? found->GetLuaTable() : ScriptTable();
        if (table) script::Push(state, table);
        return table ? 1 : 0;
    });
    Export<3>("FindClosestEntity", [](lua_State* state) {
        // The search writes the distance through a reference, so PushClosest is called in a
        // statement of its own afterwards.
        float distance = 0;
        const Creature* found = TheEntityWorld().FindClosestEntity(Get<int64_t>(state, 1), Get<int>(state, 2),
                                                                   Get<float>(state, 3), distance);
        return PushClosest(state, found, distance);
    });
    Export<3>("FindClosestEntityByID", [](lua_State* state) {
        float distance = 0;
        const Creature* found = TheEntityWorld().FindClosestEntityByID(Get<int64_t>(state, 1), Get<int64_t>(state, 2),
                                                                       Get<float>(state, 3), distance);
        return PushClosest(state, found, distance);
    });

    // The handle and the camps take arguments 1 and 2 and the range takes 3, so the flags begin at
    // 4 and end at 6, which gives the count of 6.
    Export<6>("DetectEntityInCircle", [](lua_State* state) {
        const float range = Get<float>(state, 3);
        return PushHits(state, ColliderType::eCircle, 4,
                        [=](auto& collider, const Vec3& place) { collider.SetCircleCollider(place, range); });
    });
    Export<7>("DetectEntityInRect", [](lua_State* state) {
        const float width = Get<float>(state, 3), height = Get<float>(state, 4);
        // Two numbers describe this shape, so the flags move to 5, 6 and 7.
        return PushHits(state, ColliderType::eRect, 5,
                        [=](auto& collider, const Vec3& place) { collider.SetRectangleForward(place, width, height); });
    });
    Export<7>("DetectEntityInFan", [](lua_State* state) {
        const float radius = Get<float>(state, 3), angle = Get<float>(state, 4);
        return PushHits(state, ColliderType::eFan, 5, [=](auto& collider, const Vec3& place) {
            collider.SetFanColliderForward(place, radius, angle);
        });
    });
}

}  // namespace client
