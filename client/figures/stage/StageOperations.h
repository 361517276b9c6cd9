// Lets the Lua scripts control the scene of the character previews (UIActorScene). Each operation takes one line:
//
//     Operations<&ThePlayer> player{binding};
//     player.Add<&UIActorPlayer::ShowPlayer>("ShowPlayer");           // scripts pass the player's index first
//     player.Add<+[](UIActorPlayer& self, float x) { ... }>("MoveAside");
//
// If the player, camera or other part of that scene doesn't exist, the operation does nothing and returns a default
// value.
#pragma once

#include "client/common/components/ScreenSnap.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/figures/stage/templates/UIActorStageMirrorPlane.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/render/effects/LineRenderer.h"
#include "engine/ui/CanvasGroup.h"

namespace client::stage {

using Scene = UIActorScene;
using Player = UIActorPlayer;

// The script function for an operation on a part of UIActorScene, such as a player or the camera. `Find` looks up the
// part, using the first arguments that the script passes.
template <auto Find, auto operation, class F = decltype(operation), class Finder = decltype(Find)>
struct OnPart;
template <auto Find, auto operation, class C, class R, class... A, class Part, class... Key>
struct OnPart<Find, operation, R (C::*)(A...), Part* (*)(Key...)> {
    static R Call(Key... key, A... arguments) {
        Part* part = Find(key...);
        return part ? (part->*operation)(std::forward<A>(arguments)...) : R();
    }
};
template <auto Find, auto operation, class C, class R, class... A, class Part, class... Key>
struct OnPart<Find, operation, R (*)(C&, A...), Part* (*)(Key...)> {
    static R Call(Key... key, A... arguments) {
        Part* part = Find(key...);
        return part ? operation(*part, std::forward<A>(arguments)...) : R();
    }
};

inline Scene* TheScene() {
    return Scene::Instance();
}
inline Player* ThePlayer(int index) {
    return TheScene() ? TheScene()->FindPlayer(index) : nullptr;
}
inline Player* ThePlainPlayer(int index) {
    return TheScene() ? TheScene()->PlainPlayer(index) : nullptr;
}
inline UIActorCamera* TheCamera() {
    return TheScene() ? TheScene()->actorCamera.get() : nullptr;
}
inline UIActorStage* TheStage() {
    return TheScene() ? TheScene()->actorStage.get() : nullptr;
}
template <class T>
T* OnTheStage() {
    return TheStage() ? TheStage()->sceneObject().template GetComponentInChildren<T>() : nullptr;
}

template <auto Find>
struct Operations {
    script::ClassBinding& binding;
    template <auto operation>
    void Add(const char* name) {
        script::AddMember<Scene>(binding, name, &OnPart<Find, operation>::Call);
    }
};

// Adds the script functions that create and change character previews to the binding of UIActorScene.
void AddPlayers(script::ClassBinding& binding);
void AddActing(script::ClassBinding& binding);
void AddPlaces(script::ClassBinding& binding);

}  // namespace client::stage
