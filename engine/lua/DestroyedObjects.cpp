// Finds the C++ object behind a script value, and reports an error if the game has destroyed it.
#include "engine/lua/Machine.h"

namespace engine::script {

// Doesn't return. GetTarget also uses it where the value is an object, but one of the wrong type.
void ThrowNoObject(lua_State* state, int index, const Type& wanted) {
    throw WrongValue(state, index, fmt::format("a {}", wanted.fullName));
}

Target GetTarget(lua_State* state, int index, const Type& wanted) {
    auto* held = As<HeldObject>(state, index);
    if (!held) {
        if (lua_isnoneornil(state, index)) return {};
        ThrowNoObject(state, index, wanted);
    }
    Object* object = held->watched.get();
    // `get()` is null for an object that was never watched as well, so only everSet() tells a
    // destroyed one from one held by its plain address.
    if (!object && held->watched.everSet())
        throw MissingObject(fmt::format("a destroyed {} was used", held->type->fullName));
    if (held->lastType != &wanted) {
        if (!held->type->Is(wanted)) {
            if (!object) ThrowNoObject(state, index, wanted);
            // A watched object of an unrelated type is no error here: the caller gets it without a
            // converted pointer.
            return {nullptr, object, &held->owner};
        }
        void* whole = HeldObject::At(held->place, object);
        // Stored relative to the watched object, like `place`, so the remembered result still
        // applies if `watched` later refers to an object at another address.
        held->lastPlace = HeldObject::PlaceOf(held->type->Upcast(whole, wanted), object);
        held->lastType = &wanted;
    }
    return {HeldObject::At(held->lastPlace, object), object, &held->owner};
}

}  // namespace engine::script
