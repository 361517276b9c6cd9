// A person's hand: finds things on the screen by their names, touches them and presses keys. It knows no other way into
// the game.
//
//     co_await Hand::Touch("Login/Enter");              // as soon as nothing lies over it
//     co_await Hand::Press(KeyCode::Tab);
//     co_await Hand::See("BossBar/Panel", 60);          // throws Failure after so many seconds
#pragma once

#include "engine/core/Sequence.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Vec.h"

namespace sample {

using namespace engine;

class Hand {
public:
    static constexpr float patience = 90, moment = 0.12f;
    static inline bool hasMouse = false;  // and touches with its left button

    static Sequence See(std::string path, float seconds = patience);
    static Sequence Miss(std::string path, float seconds = patience);  // until it is gone
    static Sequence Touch(std::string path, float seconds = patience);
    static Sequence Rest(Vec2 place, float seconds = moment);  // anywhere on the screen
    // Pushes it by so many pixels: lists, sticks.
    static Sequence Swipe(std::string path, Vec2 way);
    static Sequence Press(KeyCode key, float seconds = 0.1f);
    static Sequence Type(std::string text);

    static bool Sees(const std::string& path);

private:
    static std::optional<Vec2> PlaceOf(const std::string& path);  // none while something lies over it
    static Sequence Reach(std::string path, float seconds, Vec2* place);
};

}  // namespace sample
