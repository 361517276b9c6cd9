// A list of listeners that may change while it fires.
//
//     Signal<void(int)> opened;
//     opened.Add({this, &Lamp::Light});
//     opened.Fire(3);
//
// Listeners added while it fires wait for the next time, removed ones are no longer called, errors are logged and the
// rest still runs. The owner may be destroyed from inside a listener.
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

    // The same listener may be added twice; a removal takes out one.
    void Add(Listener listener) { list_->push_back(std::move(listener)); }
    // Refuses a listener that it already has.
    bool AddUnique(Listener listener) {
        if (Contains(listener)) return false;
        Add(std::move(listener));
        return true;
    }
    bool Remove(const Listener& listener) {
        for (size_t i = list_->size(); i-- > 0;) {
            if (!((*list_)[i] == listener)) continue;
            (*list_)[i] = nullptr;
            if (!firing_) Tidy();
            return true;
        }
        return false;
    }
    void Clear() {
        for (Listener& listener : *list_) listener = nullptr;
        if (!firing_) list_->clear();
    }
    bool Contains(const Listener& listener) const {
        return listener && std::find(list_->begin(), list_->end(), listener) != list_->end();
    }
    size_t size() const {
        return size_t(std::count_if(list_->begin(), list_->end(), [](const Listener& each) { return bool(each); }));
    }

    void Fire(A... args) {
        std::shared_ptr<std::vector<Listener>> list = list_;
        std::shared_ptr<int> alive = alive_;
        ++firing_;
        for (size_t i = 0, count = list->size(); i < count; ++i) {
            Listener listener = (*list)[i];
            if (!listener) continue;
            try {
                listener(args...);
            } catch (const std::exception& e) {
                LogException(e, "listener");
            }
        }
        if (alive.use_count() == 1) return;  // the owner died inside
        if (--firing_ == 0) Tidy();
    }

private:
    void Tidy() {
        std::erase_if(*list_, [](const Listener& each) { return !each; });
    }

    std::shared_ptr<std::vector<Listener>> list_ = std::make_shared<std::vector<Listener>>();
    std::shared_ptr<int> alive_ = std::make_shared<int>(0);
    int firing_ = 0;
};

}  // namespace engine
