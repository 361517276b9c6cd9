#include "engine/animation/AnimationTypes.h"

#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipFile.h"
#include "engine/animation/LookAnimator.h"
#include "engine/core/NamedOperation.h"

namespace engine {

// Registers operations that take the names of states and parameters, for cut-scenes and events, which can't use hashes.
static void AddAnimatorOperations() {
    using Name = const std::string&;
    AddOperation<+[](Animator& it, Name state) { it.Play(state); }>("Play");
    AddOperation<+[](Animator& it, Name state, int layer) { it.Play(state, layer); }>("Play");
    AddOperation<+[](Animator& it, Name state, int layer, float time) { it.Play(state, layer, time); }>("Play");
    AddOperation<+[](Animator& it, Name state, float seconds) { it.CrossFade(state, seconds); }>("CrossFade");
    AddOperation<+[](Animator& it, Name name) { it.SetTrigger(name); }>("SetTrigger");
    AddOperation<+[](Animator& it, Name name) { it.ResetTrigger(name); }>("ResetTrigger");
    AddOperation<+[](Animator& it, Name name, bool value) { it.SetBool(name, value); }>("SetBool");
    AddOperation<+[](Animator& it, Name name, int value) { it.SetInteger(name, value); }>("SetInteger");
    AddOperation<+[](Animator& it, Name name, float value) { it.SetFloat(name, value); }>("SetFloat");
    AddOperation<&Animator::Rebind>("Rebind");
}

void RegisterAnimationTypes() {
    Register<AnimationClip>("engine.AnimationClip").Saved("bones_", "fields_");
    AddClipKind();
    Register<StateMachineBehaviour>("engine.StateMachineBehaviour");
    Register<AnimatorController>("engine.AnimatorController").Saved("parameters_", "layers_");
    Register<AnimatorOverrideController>("engine.AnimatorOverrideController");
    Register<Animator>("engine.Animator").Saved("controller_");
    AddAnimatorOperations();
    Register<Animation>("engine.Animation");
    Register<LookAnimator>("engine.LookAnimator").Saved("target_");
}

}  // namespace engine
