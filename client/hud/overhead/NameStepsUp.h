// Lies in the template of an overhead display and holds its parts: where two names would lie on one another, the higher
// one steps up with all that belongs to it, so that both can be read.
//
//     {"name": "Parts", "components": {"RectTransform": {}, "NameStepsUp": {"words": "name"}}, "children": [...]}
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Shapes.h"
#include "engine/ui/text/Text.h"

namespace client {

class HUDComponent;

class NameStepsUp : public Component {
public:
    Ref<Text> words;    // that must be read; a child
    float speed = 150;  // in units of the display, each second

    void Awake() override;
    void OnEnable() override { all_.push_back(this); }
    void OnDisable() override {
        std::erase(all_, this);
        area_ = {};
    }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(NameStepsUp, (Component), (words, speed), (), ())

private:
    // Those that are seen in this frame, from left to right.
    struct Shown {
        Rect area;  // with its step
        bool speaks;
        NameStepsUp* name;
        float Left() const { return area.x; }
        bool GivesWayTo(const Shown& other) const;
    };
    static void FindAreas();
    Rect FindArea();
    float FindWay() const;

    static inline std::vector<NameStepsUp*> all_;
    static inline std::vector<Shown> shown_;
    static inline float widest_ = 0;
    Ref<HUDComponent> display_;
    Rect area_;  // where the words lie without a step, on the canvas's plane; empty: nobody sees them
    float way_ = 0, scale_ = 1;
    size_t place_ = 0;  // among those shown
};

}  // namespace client
