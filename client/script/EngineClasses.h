// Binds the engine's classes for scripts:
//
//     local lamp = SceneObject.Find("room/lamp")
//     lamp:GetComponent("Light").intensity = 2
//     lamp:transform():SetPosition(Vector3.New(0, 3, 0))
#pragma once

namespace client {

void BindEngineClasses();

}  // namespace client
