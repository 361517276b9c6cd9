// Lets scripts listen to touches on a part of a window:
//
//     NonBlockEventListener.Get(icon):BindPointerClick(function(position, delta) ... end)
//
// NonBlockEventListener lets drags and scrolling through to the surrounding list; BlockEventListener stops them.
#pragma once

#include "client/Common.h"
#include "engine/lua/ScriptHandle.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

using PointerDelegate = Delegate<void(const PointerEventData& event)>;

// The script functions bound to a component's delegates; released with the component.
class BoundPointerFunctions {
public:
    ~BoundPointerFunctions() { Release(); }
    // Appends `function` to the delegate's present listeners.
    void Bind(PointerDelegate& event, const ScriptFunction& function);
    void Release();

private:
    std::vector<ScriptFunction> m_lua_func_list;
};

class NonBlockEventListener : public Component,
                              public PointerClickHandler,
                              public PointerDownHandler,
                              public PointerUpHandler,
                              public PointerEnterHandler,
                              public PointerExitHandler {
public:
    PointerDelegate onClick, onPointerDown, onPointerUp, onEnter, onExit;

    static NonBlockEventListener& Get(SceneObject& object);
    void BindPointerClick(const ScriptFunction& function) { bound_.Bind(onClick, function); }
    void BindPointerDown(const ScriptFunction& function) { bound_.Bind(onPointerDown, function); }
    void BindPointerUp(const ScriptFunction& function) { bound_.Bind(onPointerUp, function); }
    void BindPointerEnter(const ScriptFunction& function) { bound_.Bind(onEnter, function); }
    void BindPointerExit(const ScriptFunction& function) { bound_.Bind(onExit, function); }

    void OnPointerClick(PointerEventData& event) override { Tell(onClick, event); }
    void OnPointerDown(PointerEventData& event) override;
    void OnPointerUp(PointerEventData& event) override { Tell(onPointerUp, event); }
    void OnPointerEnter(PointerEventData& event) override { Tell(onEnter, event); }
    void OnPointerExit(PointerEventData& event) override { Tell(onExit, event); }
    void OnDestroy() override { bound_.Release(); }

    BOOST_DESCRIBE_CLASS(NonBlockEventListener, (Component),
                         (Get, onClick, BindPointerClick, BindPointerDown, BindPointerUp, BindPointerExit), (), ())

protected:
    // Takes the delegate by value, since the listener may replace it or destroy the component.
    static void Tell(PointerDelegate event, const PointerEventData& data) { event(data); }
    BoundPointerFunctions bound_;
};

// Handles all events, so that none of them reaches a parent.
class BlockEventListener : public NonBlockEventListener,
                           public InitializeDragHandler,
                           public BeginDragHandler,
                           public DragHandler,
                           public EndDragHandler,
                           public DropHandler,
                           public ScrollHandler,
                           public SelectHandler,
                           public MoveHandler,
                           public SubmitHandler,
                           public CancelHandler {
public:
    PointerDelegate onBeginDrag, onDrag, onEndDrag;

    static BlockEventListener& Get(SceneObject& object);
    void BindBeginDrag(const ScriptFunction& function) { bound_.Bind(onBeginDrag, function); }
    void BindDrag(const ScriptFunction& function) { bound_.Bind(onDrag, function); }
    void BindEndDrag(const ScriptFunction& function) { bound_.Bind(onEndDrag, function); }

    void OnBeginDrag(PointerEventData& event) override { Tell(onBeginDrag, event); }
    void OnDrag(PointerEventData& event) override { Tell(onDrag, event); }
    void OnEndDrag(PointerEventData& event) override { Tell(onEndDrag, event); }
    void OnInitializeDrag(PointerEventData&) override {}
    void OnDrop(PointerEventData&) override {}
    void OnScroll(PointerEventData&) override {}
    void OnSelect() override {}
    void OnDeselect() override {}
    void OnMove(MoveDirection) override {}
    void OnSubmit() override {}
    void OnCancel() override {}

    BOOST_DESCRIBE_CLASS(BlockEventListener, (Component), (Get, BindBeginDrag, BindDrag, BindEndDrag), (), ())
};

}  // namespace client
