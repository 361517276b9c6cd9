// A list of listeners that may change while they are called.
//
//     Signal<void(int)> opened;
//     opened.Add({this, &Lamp::Light});
//     opened.Fire(3);
//
// Listeners that are added during Fire are called the next time; removed ones are no longer called. Errors are logged,
// and the other listeners are still called. A listener may destroy the signal's owner.
#pragma once

#include "engine/core/Delegate.h"
#include "engine/core/Log.h"

namespace engine {

template <class Signature>
class Signal;

template <class... A>
class Signal<void(A...)> {
public:
    using Listener = Delegate<void(A...)>;

    // Adds a listener. The same one may be added twice; a removal takes out one.
    void Add(Listener listener) { state_->list.push_back(std::move(listener)); }
    // Adds the listener, unless the signal has it already; returns false in that case.
    bool AddUnique(Listener listener) {
        if (Contains(listener)) return false;
        Add(std::move(listener));
        return true;
    }
    bool Remove(const Listener& listener) {
        std::vector<Listener>& list = state_->list;
        for (size_t i = list.size(); i-- > 0;) {
            if (!(list[i] == listener)) continue;
            state_->Bury(list[i]);
            state_->Tidy();
            return true;
        }
        return false;
    }
    void Clear() {
        for (Listener& listener : state_->list) state_->Bury(listener);
        state_->Tidy();
    }
    bool Contains(const Listener& listener) const {
        return listener && std::find(state_->list.begin(), state_->list.end(), listener) != state_->list.end();
    }
    size_t size() const {
        return size_t(
            std::count_if(state_->list.begin(), state_->list.end(), [](const Listener& each) { return bool(each); }));
    }

    void Fire(A... args) {
        std::shared_ptr<State> state = state_;  // a listener may destroy the owner
        ++state->firing;
        for (size_t i = 0, count = state->list.size(); i < count; ++i) {
            if (!state->list[i]) {
                state->hasGaps = true;
                continue;
            }
            try {
                state->list[i].CallHeld(args...);
            } catch (const std::exception& e) {
                LogException(e, "listener");
            }
        }
        --state->firing;
        state->Tidy();
    }

private:
    struct State {
        std::vector<Listener> list, buried;  // removed listeners may still be running
        int firing = 0;
        bool hasGaps = false;

        void Bury(Listener& listener) {
            buried.push_back(std::exchange(listener, nullptr));
            hasGaps = true;
        }
        void Tidy() {
            if (firing > 0 || !std::exchange(hasGaps, false)) return;
            std::erase_if(list, [](const Listener& each) { return !each; });
            std::exchange(buried, {}).clear();  // the destructors of removed listeners may call this signal
        }
    };
    std::shared_ptr<State> state_ = std::make_shared<State>();
};

}  // namespace engine
