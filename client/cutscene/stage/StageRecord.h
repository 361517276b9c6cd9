// Lists that Lua scripts pass to a stage. Each element is an array whose values are read by index.
//
//     for (const Variant& element : records.elements) {
//         const StageRecord record(element);            // throws if it isn't an array
//         playback.self = record.Text(0);
//     }
#pragma once

#include "client/cutscene/stage/MovieActor.h"
#include "engine/lua/ScriptLists.h"

namespace client {

struct StageRecords {
    Variant::List elements;
};

class StageRecord {
public:
    explicit StageRecord(const Variant& element);

    size_t size() const { return list_.size(); }
    std::string Text(size_t place) const;  // returns the text at this index; empty if it isn't a string
    // returns the number at this index; also converts strings; 0 if it isn't a number
    double Number(size_t place) const;
    int Whole(size_t place) const { return int(Number(place)); }
    Vec3 Place(size_t place) const;  // returns the position at this index; throws unless it has three numbers
    // Returns the damage at this index, a pair of kind and value. Returns empty if there is no such pair.
    std::optional<MovieActor::Damage> Damage(size_t place) const;

private:
    const Variant& At(size_t place) const;
    const Variant::List& list_;
};

}  // namespace client

template <>
struct engine::script::Value<client::StageRecords> {
    static Kind KindOf() { return {Kind::List}; }
    static client::StageRecords Get(lua_State* state, int index) { return {GetNestedList(state, index)}; }
};
