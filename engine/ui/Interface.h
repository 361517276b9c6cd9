// The UI module: screens and controls. Install it once:
//
//     InstallInterface(world);
//
// The UI step of a frame comes after the late hooks and before the cameras. It first runs the layout, then rebuilds the
// meshes of changed graphics, then updates their canvases. Changes caused by one of these are handled in the same
// frame.
#pragma once

#include "engine/core/Object.h"

namespace engine {

class Canvas;
class Graphic;
class Transform;
class World;

void InstallInterface(World& world);

class Interface {
public:
    // Runs the UI step immediately, for code that needs the result before the end of the frame.
    static void Update();

    // Canvases register themselves here, and graphics report here that their mesh must be built again.
    static void Add(Canvas& canvas);
    static void Remove(Canvas& canvas);
    static void NoteDirty(Graphic& graphic);
    static void NoteFade(Transform& top);           // reports that the CanvasGroup of `top` has another alpha
    static const std::vector<Canvas*>& canvases();  // all enabled canvases
    static int64_t meshesBuilt();                   // number of meshes built since the program's start

private:
    static void Follow(Transform& moved);
    static void Fade(Transform& transform, float alpha);
};

}  // namespace engine
