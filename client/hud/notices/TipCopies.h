// Reusable copies of a template, for the lines of a notice. Copies that aren't in use are inactive.
//
//     TipText& line = copies.Take(*template, transform());      // activates a copy
//     copies.Give(line);                                        // deactivates it
#pragma once

#include "client/Common.h"
#include "engine/core/Instantiate.h"
#include "engine/core/SceneObject.h"

namespace client {

template <class Line>
class TipCopies {
public:
    Line& Take(const SceneObject& prefab, Transform& parent) {
        while (!free_.empty()) {
            const Ref<Line> last = free_.back();
            free_.pop_back();
            if (!last) continue;
            last->sceneObject().SetActive(true);
            return *last;
        }
        SceneObject& made = Instantiate(prefab, {.parent = &parent});
        made.SetActive(true);
        Line* line = made.GetComponent<Line>();
        if (!line) throw FormatError(fmt::format("\"{}\" is no template for a notice's line", prefab.name()));
        return *line;
    }
    void Give(Line& line) {
        line.sceneObject().SetActive(false);
        free_.emplace_back(&line);
    }

private:
    std::vector<Ref<Line>> free_;
};

}  // namespace client
