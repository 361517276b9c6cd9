// Base class of components that are disabled while a window above them is hidden. Most hidden windows stay active, so
// that OnDisable wouldn't be called otherwise.
//
//     class CSGUBlurScreenCanvas : public Component, public OnlyWhileShown {
//
// CSGUIVisibleModule disables them, by claims.
#pragma once

namespace client {

struct OnlyWhileShown {
    virtual ~OnlyWhileShown() = default;
};

}  // namespace client
