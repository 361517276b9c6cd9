/*
 * Plays a scripted session as a chain of coroutines. Play finds the scene to start from, logs in
 * first if that scene is a later one, and then awaits each scene in turn to the end of the list.
 * The scenes act through Hand, with touches, keys and swipes on named parts of the screen, and
 * pause between them. Each scene counts on the screens that the ones before it have left.
 */
#include "sample/evening/Evening.h"

#include "engine/core/Errors.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace sample {

// The order of this list is the order of play. It is static, so Play's iterator stays valid while
// the coroutine is suspended.
const std::vector<Evening::Scene>& Evening::scenes() {
    static const std::vector<Scene> all{
        {"Login", Login}, {"Village", Village}, {"Way", Way}, {"Fight", Fight}, {"Boss", Boss},
    };
    return all;
}

Sequence Evening::Play(std::string from) {
    const std::vector<Scene>& all = scenes();
    auto scene = std::find_if(all.begin(), all.end(), [&](const Scene& each) { return each.name == from; });
    if (scene == all.end()) throw BadArgument(fmt::format("there is no scene \"{}\" of the evening", from));
    // From "Way" this plays Login, Way, Fight and Boss; from "Login" the login isn't played twice.
    if (scene != all.begin()) co_await Login();
    for (; scene != all.end(); ++scene) {
        LogInfo("the evening: {}", scene->name);
        co_await scene->play();
    }
}

Sequence Evening::Login() {
    co_await Hand::Touch("Login/Panel/Enter");
    co_await Hand::Touch("Heroes/Hero2");
    co_await Seconds(2);
    co_await Hand::Touch("Heroes/Enter");
    co_await Hand::See("skillbar");
    co_await Seconds(1);
    co_await Hand::Miss("MapLoadingScreen");
    co_await Seconds(2);
}

// He says hello, and looks at what he has.
Sequence Evening::Village() {
    co_await Hand::Press(KeyCode::Return);
    co_await Hand::Type("Hello! #1");
    co_await Hand::Press(KeyCode::Return);
    co_await Seconds(5);
    co_await Hand::Touch("Chat/Window/Close");
    co_await Hand::Touch("Menu/Bag");
    co_await Seconds(2);
    co_await Hand::Swipe("Bag/List", {0, 160});
    co_await Seconds(2);
    co_await Hand::Touch("Bag/Close");
    co_await Hand::Press(KeyCode('c'));
    co_await Seconds(2);
    co_await Hand::Swipe("hero/Figure", {160, 0});
    co_await Seconds(1);
    co_await Hand::Touch("hero/Figure");
    co_await Seconds(2);
    co_await Hand::Press(KeyCode('c'));
}

// A tap on the gate's name in the list sends him there, and through.
Sequence Evening::Way() {
    co_await Hand::Press(KeyCode('m'));
    co_await Seconds(2);
    co_await Hand::Touch("areamap/List/Place4");
    co_await Hand::Press(KeyCode('m'));
    // The loading screen has to appear before its absence can mean that the journey is over.
    co_await Hand::See("MapLoadingScreen");
    co_await Hand::Miss("MapLoadingScreen");
    co_await Seconds(3);
}

Sequence Evening::Fight() {
    co_await Hand::Press(KeyCode::Tab);
    co_await Seconds(50);
}

Sequence Evening::Boss() {
    co_await Seconds(30);
}

}  // namespace sample
