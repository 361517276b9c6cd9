// Panels for developers that are written as calls, made anew in every frame. They lie over everything, in pixels from
// the upper left; what they take doesn't reach the interface below.
//
//     class Nodes : public ImmediateDrawer {
//         void OnGUI() override {
//             if (Button("Hide")) SetEnabled(false);          // below the last one; in a row beside it
//             Box(label, Rect{0, 80, 120, 60});               // just there
//             shown = Toggle(shown, "shown", Vec2{60, 60});   // at least as large
//         }
//     };
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/math/Shapes.h"

namespace engine {

class ImmediatePanel;
class Texture;

// Where a call draws: at its place in the layout, or at one of its own.
struct ImmediatePlace {
    ImmediatePlace() = default;
    ImmediatePlace(const Vec2& least) : size(least) {}
    // A negative size leads to the left, or up.
    ImmediatePlace(const Rect& place)
        : size(std::fabs(place.width), std::fabs(place.height)), at(Min(place.min(), place.max())) {}
    Vec2 size;
    std::optional<Vec2> at;
};

class ImmediateDrawer : public Component {
public:
    ImmediateDrawer();
    ~ImmediateDrawer() override;
    virtual void OnGUI() = 0;

    void OnEnable() override;
    void OnDisable() override;
    static void RunAll();

    BOOST_DESCRIBE_CLASS(ImmediateDrawer, (Component), (), (), ())

protected:
    using Place = ImmediatePlace;
    static void Label(const std::string& text, const Place& place = {});
    static void Box(const std::string& text, const Place& place = {});
    static bool Button(const std::string& text, const Place& place = {});      // pressed since the last frame
    static bool HeldButton(const std::string& text, const Place& place = {});  // in every frame while it is pressed
    // These give back what they were given, or what somebody made of it.
    static bool Toggle(bool on, const std::string& text, const Place& place = {});
    static std::string TextField(const std::string& text, const Place& place = {});
    static void Picture(Texture* texture, const Place& place);  // stretched; none: plain white

    static void Zoom(float times);  // all that this drawer draws, from now on
    static void Space(float pixels);
    static void BeginRow();
    static void EndRow();
    // What follows moves behind a window, as large as the rest of the screen at most. Gives how far it is pushed.
    static Vec2 BeginScrollView(const Vec2& position, const Place& place = {});
    static void EndScrollView();

    static inline Color color = Color::white;  // of what is drawn next; white again for the next drawer

private:
    friend class ImmediatePanel;
    std::unique_ptr<ImmediatePanel> panel_;
};

}  // namespace engine
