// Keeps touches that begin on the user interface away from the scene behind it.
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/input/Gestures.h"

namespace engine {

Claimed<bool> Gestures::sparesInterface = true;
std::function<SceneObject*(const Vec2&)> Gestures::pickInterface, Gestures::pickScene;

void Gestures::Begin(const Touch& touch) {
    Finger finger{touch.fingerId, touch.position, touch.position, {}, Time::exactUnscaledTime()};
    if (pickInterface) finger.pickedInterface = pickInterface(touch.position);
    finger.spared = finger.pickedInterface && sparesInterface;
    fingers_.push_back(finger);
    if (finger.spared) return;
    touchStart.Fire(Of(finger));
    touchDown.Fire(Of(finger));
}

std::optional<Gestures::Picked> Gestures::UnderFinger(int index) {
    if (!current_ || index < 0 || size_t(index) >= current_->fingers_.size()) return std::nullopt;
    const Vec2 position = current_->fingers_[size_t(index)].position;
    Picked picked;
    if (pickInterface) picked.interfaceElement = pickInterface(position);
    if (!picked.interfaceElement && pickScene) picked.sceneObject = pickScene(position);
    return picked;
}

}  // namespace engine
