// Defines operations that scripts call on a widget and that work on one of its children. Each takes one line, beside
// the control that does the work:
//
//     OfferToScripts([] {
//         ChildOperations widget;
//         widget.Add("SetChildEllipse", &Ellipse::Turn);
//         widget.AddOptional("SetChildEllipseStep", +[](Ellipse& part, int step) { part.step = step; });
//     });
//     widget:SetChildEllipse(3, 90)          -- turns the Ellipse on child 3
//
// The child is found by `CSGUIWidgetBase::GetChildTransform`. The control is a component of the child; images and texts
// come from the widget's cache. If there is no such control, the script gets an error; an optional operation does
// nothing and returns 0. Each operation is tested by one line in tests/gui/ChildOperationsTest.cpp.
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "engine/lua/ScriptClass.h"

namespace client {

class ChildOperations {
public:
    ChildOperations() : binding_{engine::detail::Describe<CSGUIWidgetBase>()} { BindClass<CSGUIWidgetBase>(); }
    ~ChildOperations() noexcept(false) { binding_.Extend(); }
    ChildOperations(const ChildOperations&) = delete;

    template <class T, class R, class... A>
    void Add(const char* name, R (*operation)(T&, A...)) {
        AddCall<false, T, R, A...>(name, operation);
    }
    template <class T, class R, class... A>
    void Add(const char* name, R (T::*operation)(A...)) {
        AddCall<false, T, R, A...>(name, operation);
    }
    template <class T, class R, class... A>
    void AddOptional(const char* name, R (*operation)(T&, A...)) {
        AddCall<true, T, R, A...>(name, operation);
    }
    template <class T, class R, class... A>
    void AddOptional(const char* name, R (T::*operation)(A...)) {
        AddCall<true, T, R, A...>(name, operation);
    }
    // For operations on the widget itself: no child is looked up. Scripts may omit the last `optional` arguments.
    template <class R, class... A>
    void AddPlain(const char* name, R (*operation)(CSGUIWidgetBase&, A...), size_t optional = 0) {
        engine::script::AddMember<CSGUIWidgetBase>(binding_, name, operation);
        binding_.operations.back().defaults.resize(optional);
    }

    // Returns the child's control, or null if it has none.
    template <class T>
    static T* Find(CSGUIWidgetBase& widget, int index) {
        if constexpr (std::is_same_v<T, UIImage>)
            return widget.GetChildImage(index);
        else if constexpr (std::is_base_of_v<UIImage, T>)
            return dynamic_cast<T*>(widget.GetChildImage(index));
        else if constexpr (std::is_same_v<T, AnyText>)
            return widget.GetChildAnyText(index);
        else if (Transform* child = widget.GetChildTransform(index)) {
            if constexpr (std::is_same_v<T, Transform>)
                return child;
            else if constexpr (std::is_same_v<T, RectTransform>)
                return &RectTransform::Of(child->sceneObject());
            else
                return child->GetComponent<T>();
        }
        return nullptr;
    }
    // Searches the object and everything below it for a component of type T. Prefers one that is active, or that would
    // be if `object` were active. Otherwise returns an inactive one, or null.
    template <class T>
    static T* FindInside(const SceneObject& object) {
        if (T* shown = object.GetComponentInChildren<T>()) return shown;
        const std::vector<T*> all = object.GetComponentsInChildren<T>(true);
        const auto first = std::find_if(all.begin(), all.end(), [&](T* each) { return ShowsWith(object, *each); });
        return first != all.end() ? *first : all.empty() ? nullptr : all[0];
    }
    template <class T>
    static T& Needed(CSGUIWidgetBase& widget, int index) {
        if (T* found = Find<T>(widget, index)) return *found;
        ThrowMissing(widget, index, engine::NameOf(typeid(T)));
    }

private:
    template <class T, class F>
    struct Target {
        F operation{};
        T* part;
    };

    template <bool isOptional, class T, class F, class R, class... A>
    static int Run(lua_State* state, const engine::script::BoundOperation& bound) {
        CSGUIWidgetBase* widget = engine::script::GetPointer<CSGUIWidgetBase>(state, 1);
        if (!widget) engine::script::ThrowNoSelf(bound);
        const int index = engine::script::Get<int>(state, 2);
        Target<T, F> target{{}, Find<T>(*widget, index)};
        if (!target.part) {
            if constexpr (!isOptional) ThrowMissing(*widget, index, engine::NameOf(typeid(T)));
            if constexpr (std::is_void_v<R>) return 0;
            engine::script::PushNumber(state, 0);
            return 1;
        }
        std::memcpy(&target.operation, bound.function.data(), sizeof(F));
        return engine::script::Answer<R, A...>(state, 2, Call<T, F, R, A...>, &target);
    }
    template <class T, class F, class R, class... A>
    static R Call(const void* target, A... arguments) {
        const auto& [operation, part] = *static_cast<const Target<T, F>*>(target);
        return std::invoke(operation, *part, std::forward<A>(arguments)...);
    }

    template <bool isOptional, class T, class R, class... A, class F>
    void AddCall(const char* name, F operation) {
        engine::script::BoundOperation& bound = binding_.operations.emplace_back();
        bound.name = name;
        bound.isMember = true;
        std::memcpy(bound.function.data(), &operation, sizeof(operation));
        bound.run = Run<isOptional, T, F, R, A...>;
        engine::script::AddParameters(bound, {engine::script::ParameterOf<int>(), engine::script::ParameterOf<A>()...});
    }

    static bool ShowsWith(const SceneObject& object, const Component& part);
    [[noreturn]] static void ThrowMissing(CSGUIWidgetBase& widget, int index, const std::string& what);

    engine::script::ClassBinding binding_;
};

}  // namespace client
