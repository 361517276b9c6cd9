#include "engine/animation/ClipEvents.h"

#include "engine/core/Attempt.h"
#include "engine/core/FittingCall.h"
#include "engine/core/Log.h"

namespace engine {

std::vector<AnimationEvent> EventsBetween(const AnimationClip& clip, double from, double to) {
    // time, loop number and event, to be sorted: the end of a loop comes before the start of the next
    std::vector<std::tuple<double, double, const AnimationEvent*>> inTime;
    if (to <= from) return {};
    for (const AnimationEvent& event : clip.events) {
        double at = clip.length > 0 ? event.time / clip.length : 0;
        const bool first = from == 0 && at == 0;
        // number of the loop in which the event occurs next
        const double rounds = clip.loop && !first ? std::floor(from - at) + 1 : 0;
        const bool passed = clip.loop ? std::floor(to - at) >= rounds : at > from && at <= to;
        if (passed || first) inTime.emplace_back(at + rounds, rounds, &event);
    }
    std::sort(inTime.begin(), inTime.end());
    std::vector<AnimationEvent> events;
    for (const auto& [time, rounds, event] : inTime) events.push_back(*event);
    return events;
}

static const void* currentPlayer = nullptr;

const void* ClipPlayer() {
    return currentPlayer;
}

void SendEvent(SceneObject& object, const AnimationEvent& event, const std::function<bool()>& goesOn,
               const void* player) {
    const void* const before = std::exchange(currentPlayer, player);
    const Variant argument = event.asset ? Variant(event.asset.get()) : event.argument;
    std::vector<Ref<Component>> receivers;
    for (const auto& component : object.components()) receivers.push_back(component.get());
    for (const Ref<Component>& receiver : receivers) {
        if (!receiver || !goesOn()) continue;
        try {
            CallFitting({receiver.get()}, event.function, {argument}, true);
        } catch (const std::exception& error) {
            LogException(error, event.function);
        }
    }
    currentPlayer = before;
}

void SendClipEnd(SceneObject& object, const void* player) {
    std::vector<Ref<ClipEndListener>> listeners;
    for (ClipEndListener* listener : object.GetComponents<ClipEndListener>()) listeners.emplace_back(listener);
    for (const Ref<ClipEndListener>& listener : listeners)
        if (listener) Attempt("the end of a clip", [&] { listener->OnClipEnd(player); });
}

}  // namespace engine
