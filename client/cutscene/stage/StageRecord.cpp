/*
 * Turns the values of one script array into C++ types by index. Missing or unsuitable text and
 * numbers become an empty string or 0, a missing damage pair becomes an empty optional, and an
 * incomplete position throws. The record only refers to the element's list, so the element must
 * outlive it.
 */
#include "client/cutscene/stage/StageRecord.h"

#include "engine/math/Numbers.h"
#include "engine/text/Text.h"

namespace client {

static double ToNumber(const Variant& value) {
    if (value.isText()) return ParseNumber<double>(value.As<std::string>()).value_or(0);
    return value.isNumber() ? value.As<double>() : 0;
}

StageRecord::StageRecord(const Variant& element) : list_(element.list()) {}

// An index past the end gives a shared empty value, so the readers only need to check the kind.
const Variant& StageRecord::At(size_t place) const {
    static const Variant nothing;
    return place < list_.size() ? list_[place] : nothing;
}
std::string StageRecord::Text(size_t place) const {
    return At(place).isText() ? At(place).As<std::string>() : "";
}
double StageRecord::Number(size_t place) const {
    return ToNumber(At(place));
}
Vec3 StageRecord::Place(size_t place) const {
    const Variant::List& numbers = At(place).list();
    // Further numbers are ignored, and an entry that isn't numeric counts as 0: {1, "2.5", "x"}
    // gives (1, 2.5, 0).
    if (numbers.size() < 3) throw BadArgument("a position in a playback record needs three numbers");
    return {float(ToNumber(numbers[0])), float(ToNumber(numbers[1])), float(ToNumber(numbers[2]))};
}
std::optional<MovieActor::Damage> StageRecord::Damage(size_t place) const {
    if (!At(place).isList() || At(place).list().size() < 2) return std::nullopt;
    const Variant::List& pair = At(place).list();
    return MovieActor::Damage{ToInt(ToNumber(pair[0])), float(ToNumber(pair[1]))};
}

}  // namespace client
