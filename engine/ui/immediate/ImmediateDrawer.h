// Debug panels for developers, written as function calls that are repeated in every frame (immediate mode). They cover
// everything else; coordinates are pixels from the upper left corner. Clicks on them don't reach the UI below.
//
//     class Nodes : public ImmediateDrawer {
//         void OnGUI() override {
//             if (Button("Hide")) SetEnabled(false);          // below the previous control; in a row, next to it
//             Box(label, Rect{0, 80, 120, 60});               // at exactly this place
//             shown = Toggle(shown, "shown", Vec2{60, 60});   // at least this large
//         }
//     };
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/math/Shapes.h"

namespace engine {

class ImmediatePanel;
class Texture;

// Where a control is drawn: at the next place of the layout, or at a fixed one.
struct ImmediatePlace {
    ImmediatePlace() = default;
    ImmediatePlace(const Vec2& least) : size(least) {}
    // A negative size extends to the left or upwards.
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
    // Returns whether it was clicked since the last frame.
    static bool Button(const std::string& text, const Place& place = {});
    // Draws a button, and returns true in every frame while it is pressed.
    static bool HeldButton(const std::string& text, const Place& place = {});
    // Both return the value that was passed, or the one that the user has changed it to.
    static bool Toggle(bool on, const std::string& text, const Place& place = {});
    static std::string TextField(const std::string& text, const Place& place = {});
    // draws the texture stretched to the place, or plain white for null
    static void Picture(Texture* texture, const Place& place);

    static void Zoom(float times);  // scales everything that this drawer draws from now on
    static void Space(float pixels);
    static void BeginRow();
    static void EndRow();
    // Puts all controls up to EndScrollView into a scroll view, which is at most as large as the rest of the screen.
    // Returns the scroll position.
    static Vec2 BeginScrollView(const Vec2& position, const Place& place = {});
    static void EndScrollView();

    // colour of the following controls; set back to white for the next drawer
    static inline Color color = Color::white;

private:
    friend class ImmediatePanel;
    std::unique_ptr<ImmediatePanel> panel_;
};

}  // namespace engine
