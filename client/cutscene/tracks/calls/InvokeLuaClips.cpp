/*
 * Passes calls from clips to the Lua dispatcher and connects clips to buttons. A clip resolves its
 * target when it begins and keeps it in m_TargetValue, which later frames, clicks and the final
 * call reuse. Button clips add a listener whose token comes from the clip's ID, so that a replay
 * replaces the listener instead of adding another.
 */
#include "client/cutscene/tracks/calls/InvokeLuaClips.h"

#include "client/cutscene/TimelineManager.h"
#include "client/cutscene/TimelineUtility.h"
#include "client/cutscene/tracks/PlainTracks.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptCall.h"
#include "engine/ui/controls/Button.h"

namespace client {

// ---- calling Lua functions

Transform* InvokeLuaMethodBehaviour::GetTargetValue(const ClipNode& node) const {
    // The variable takes precedence; the exposed reference is only resolved if the variable yields
    // no component.
    Component* component = nullptr;
    if (TimelineUtility::TryGetTimelineComponentVariable(node.director.get(), targetVariable, component))
        return &component->transform();
    return target.Resolve(node.director.get());
}

void InvokeLuaMethodBehaviour::InvokeLuaMethod(Transform* target) {
    // Set before the dispatcher is checked, so an attempt without a dispatcher also counts as made
    // and OnDestroy doesn't repeat it.
    m_ExecuteSuccess = true;
    const ScriptFunction& dispatcher = TimelineManager::invokeLuaMethodAction();
    if (!dispatcher) return;
    // The count covers the three fixed values and the arguments: with two arguments it is 5. The
    // dispatcher receives the fixed values in the order in which they are pushed here.
    ScriptCall call(dispatcher, 3 + int(args.size()));
    call.Push(isSendSelf).Push(tableName).Push(functionName);
    ReflectionUtility::PushLuaFunctionArgs(call, args, target);
    call.Run(0);
}

void InvokeLuaMethodBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object*) {
    m_TargetValue = GetTargetValue(node);
    // A clip that runs on every frame leaves its first call to EachFrame; otherwise it would call
    // the function here as well.
    if (!isExecuteOnEveryFrame) InvokeLuaMethod(m_TargetValue.get());
}
void InvokeLuaMethodBehaviour::EachFrame(ClipNode&, const CutSceneFrame&, Object*) {
    if (isExecuteOnEveryFrame) InvokeLuaMethod(m_TargetValue.get());
}
void InvokeLuaMethodBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    // If the clip never began, m_TargetValue is still empty and the function is called with a null
    // target.
    if (isMustExecute && !m_ExecuteSuccess) InvokeLuaMethod(m_TargetValue.get());
}

// ---- calling Lua functions when a button is clicked

using Click = Delegate<void()>;

static void Listen(SceneObject* object, const Click& click) {
    auto* button = object ? object->GetComponentInChildren<Button>(true) : nullptr;
    if (!button) return;
    // Delegates are matched by their token, so this removes the listener from an earlier play of
    // the same clip. Without it, a second play would make one click call twice.
    button->onClick.Remove(click);
    button->onClick.Add(click);
}

void ListenerButtonAndInvokeLuaBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object*) {
    m_TargetValue = GetTargetValue(node);
    SceneObject* object = buttonGameObject.Resolve(node.director.get());
    // Each play may create a new behaviour, but the clip's ID stays the same. Two plays of a clip
    // with ID 42 therefore share one token.
    const Click::Token token{uint64_t(clipID), 0};
    // The listener holds `keep` because the button can outlive the cut-scene, and the function
    // uses `this` on each click.
    auto clicked = [this, keep = shared_from_this(), token, object = Ref<SceneObject>(object)] {
        auto* button = isExecutedOnce && object ? object->GetComponentInChildren<Button>(true) : nullptr;
        // Only the token matters for the removal, so an empty function is enough.
        if (button) button->onClick.Remove(Click([] {}, token));
        InvokeLuaMethod(m_TargetValue.get());
    };
    Listen(object, Click(clicked, token));
}

void ListenerButtonAndSetGoStateBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object*) {
    // Both objects are resolved at the click, not when the clip begins. If both references lead to
    // the same object, it ends up inactive, because hiding comes second.
    auto clicked = [this, keep = shared_from_this(), director = node.director] {
        if (SceneObject* shown = activeGameObject.Resolve(director.get())) shown->SetActive(true);
        if (SceneObject* hidden = inactiveGameObject.Resolve(director.get())) hidden->SetActive(false);
    };
    Listen(buttonGameObject.Resolve(node.director.get()), Click(clicked, {uint64_t(clipID), 0}));
}

void RegisterInvokeLuaClips() {
    Register<LuaCommonTrack>("LuaCommonTrack");
    Register<MessageTrack>("MessageTrack");
    Register<UICommonTrack>("UICommonTrack");
    Register<InvokeLuaMethodClip>("InvokeLuaMethodClip");
    Leads<InvokeLuaMethodBehaviour>("name in the scripts", {"tableName", "functionName"});
    Register<ClipOf<MessageBehaviour>>("MessageClip");
    Register<InvokeLuaActionClip>("InvokeLuaActionClip");
    // The button clips need ListenerButtonClip instead of ClipOf, because it fills in the clipID
    // from which their tokens are made.
    Register<ListenerButtonClip<ListenerButtonAndInvokeLuaBehaviour>>("ListenerButtonAndInvokeLuaClip");
    Register<ListenerButtonClip<ListenerButtonAndSetGoStateBehaviour>>("ListenerButtonAndSetGoStateClip");
}

}  // namespace client
