// Keeps overlapping names readable. Belongs on the object in a display's template that contains all parts of the
// display; where two names would overlap, the higher one moves up with all its parts.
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
    Ref<Text> words;    // the text that must stay readable, on a child of this object
    float speed = 150;  // units of the display a second

    void Awake() override;
    void OnEnable() override { all_.push_back(this); }
    void OnDisable() override {
        std::erase(all_, this);
        area_ = {};
    }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(NameStepsUp, (Component), (words, speed), (), ())

private:
    // The names visible in this frame, sorted from left to right.
    struct Shown {
        Rect area;  // the area that the name covers after it has moved up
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
    Rect area_;  // area of the name on the canvas's plane, without the offset upwards; empty if the name is invisible
    float way_ = 0, scale_ = 1;
    size_t place_ = 0;  // index in shown_
};

}  // namespace client
