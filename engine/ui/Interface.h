// The room of screens and controls. Install it once:
//
//     InstallInterface(world);
//
// Each frame, after the late hooks and before the cameras: layout first, then the meshes of changed graphics, then the
// canvases that they are on. What a step changes in others is served in the same frame.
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
    // The step of the frame, for who can't wait for it.
    static void Update();

    // Canvases and graphics report here.
    static void Add(Canvas& canvas);
    static void Remove(Canvas& canvas);
    static void NoteDirty(Graphic& graphic);
    static void NoteFade(Transform& top);           // a group there lets through more or less
    static const std::vector<Canvas*>& canvases();  // those that are on
    static int64_t meshesBuilt();                   // since the start

private:
    static void Follow(Transform& moved);
    static void Fade(Transform& transform, float alpha);
};

}  // namespace engine
