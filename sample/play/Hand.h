// Plays the game as a person would: finds things on the screen by their names, touches them and presses keys.
//
//     co_await Hand::Touch("Login/Enter");              // as soon as nothing covers it
//     co_await Hand::Press(KeyCode::Tab);
//     co_await Hand::See("BossBar/Panel", 60);          // waits for it; throws Failure after 60 seconds
#pragma once

#include "engine/core/Sequence.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Vec.h"

namespace sample {

using namespace engine;

class Hand {
public:
    static constexpr float patience = 90, moment = 0.12f;
    static inline bool hasMouse = false;  // true: touches are sent as clicks with the left mouse button

    static Sequence See(std::string path, float seconds = patience);
    static Sequence Miss(std::string path, float seconds = patience);  // waits until the object is gone
    static Sequence Touch(std::string path, float seconds = patience);
    static Sequence Rest(Vec2 place, float seconds = moment);  // presses a point of the screen for `seconds`
    // Drags the object by `way` pixels, as for lists and joysticks.
    static Sequence Swipe(std::string path, Vec2 way);
    static Sequence Press(KeyCode key, float seconds = 0.1f);
    static Sequence Type(std::string text);

    static bool Sees(const std::string& path);

private:
    // Returns the middle of the object on the screen, or an empty value if the object is missing or covered.
    static std::optional<Vec2> PlaceOf(const std::string& path);
    static Sequence Reach(std::string path, float seconds, Vec2* place);
};

}  // namespace sample
