// Measures how much time each class of component and each step of the engine takes, as long as a FrameCosts exists.
//
//     FrameCosts costs;
//     for (int i = 0; i < 100; ++i) world.Frame(0.02f);
//     for (const FrameCosts::Entry& entry : costs.Largest(10)) fmt::print("{} {}\n", entry.what, entry.seconds);
#pragma once

#include "engine/Common.h"

namespace engine {

class Component;

class FrameCosts {
public:
    struct Entry {
        std::string what;  // what was measured, such as "Update of EntityManager" or "animators"
        double seconds = 0;
        int64_t calls = 0;
    };
    FrameCosts();
    ~FrameCosts();
    FrameCosts(const FrameCosts&) = delete;
    std::vector<Entry> Largest(size_t count) const;

    // Makes the call, and measures its time if a FrameCosts exists. The frame runs all of its steps this way.
    template <class Call>
    [[gnu::always_inline]] static void Measure(const char* what, const Component* component, const Call& call) {
        if (!current_) return call();
        const Span span(what, component);
        call();
    }

private:
    class Span {
    public:
        Span(const char* what, const Component* component);
        ~Span();

    private:
        std::string what_;
        double begin_;
    };
    static inline FrameCosts* current_ = nullptr;
    std::unordered_map<std::string, Entry> entries_;
};

}  // namespace engine
