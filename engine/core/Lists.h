// Helper functions for lists.
#pragma once

#include "engine/core/Errors.h"

namespace engine {

// Removes null pointers and references to destroyed objects. The rest keeps its order.
template <class List>
void RemoveDead(List& list) {
    std::erase_if(list, [](const auto& entry) { return !entry; });
}

// Returns an element whose index came from outside, such as from a script. Throws OutOfRange.
template <class List>
auto& At(List& list, std::ptrdiff_t index) {
    if (index < 0 || index >= std::ssize(list))
        throw OutOfRange(fmt::format("index {} is outside of a list of {}", index, std::size(list)));
    return list[static_cast<size_t>(index)];
}

// Returns the index of the first element that equals the value, or -1 if there is none.
template <class List>
int IndexOf(const List& list, const auto& value) {
    auto at = std::find(std::begin(list), std::end(list), value);
    return at == std::end(list) ? -1 : static_cast<int>(at - std::begin(list));
}
template <class List>
bool Contains(const List& list, const auto& value) {
    return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

template <class List>
bool RemoveFirst(List& list, const auto& value) {
    auto at = std::find(list.begin(), list.end(), value);
    return at != list.end() && (list.erase(at), true);
}

// Sorts, and keeps the order of equal elements. Unlike std::sort it tolerates comparisons that contradict themselves
// (such as those that treat close values as equal): it still ends, with all elements in the list.
template <class T, class Before>
void MergeSort(std::vector<T>& list, Before before) {
    std::vector<T> merged;
    for (size_t width = 1; width < list.size(); width *= 2) {
        merged.clear();
        merged.reserve(list.size());
        for (size_t start = 0; start < list.size(); start += 2 * width) {
            size_t a = start, middle = std::min(start + width, list.size()), b = middle;
            size_t end = std::min(middle + width, list.size());
            while (a < middle || b < end) {
                bool second = a == middle || (b < end && before(list[b], list[a]));
                merged.push_back(std::move(list[second ? b++ : a++]));
            }
        }
        list.swap(merged);
    }
}

}  // namespace engine
