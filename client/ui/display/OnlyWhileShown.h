// Base classes of components that are disabled while a window above them is hidden. Most hidden windows stay active, so
// that OnDisable wouldn't be called otherwise.
//
//     class CSGUBlurScreenCanvas : public Component, public OnlyWhileShown {
//
// CSGUIVisibleModule and GUIMaskBase disable them, by claims.
#pragma once

namespace client {

// Goes on while the window's interface layer is masked, for example during a cut-scene: the window is still open.
struct OnlyWhileOpen {
    virtual ~OnlyWhileOpen() = default;
};

// Also disabled while the interface layer is masked.
struct OnlyWhileShown : OnlyWhileOpen {};

}  // namespace client
