// Describes an object and everything below it as text, to compare two objects that must be alike.
//
//     EXPECT_EQ(Differences(SeenOf(used), SeenOf(fresh)), "");
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/core/Type.h"
#include "engine/render/Renderer.h"
#include "engine/text/Text.h"

namespace engine {

// Walks a tree of objects once in the constructor and collects one text line per object and one
// indented line per component. Values are appended by a recursive Add, which follows the reflected
// types into classes and lists but stops at references. SeenOf hands out the finished text, and
// Differences compares two such texts line by line, by position.
class SeenTree {
public:
    explicit SeenTree(const SceneObject& root) {
        root.ForEachInTree([&](const SceneObject& object) {
            // The root's own name is left out, so two trees that differ just in that name give
            // equal text.
            text += fmt::format("\n{} {} {} {} ", &object == &root ? "root" : object.name(), object.tag(),
                                object.layer(), object.activeSelf());
            for (const std::unique_ptr<Component>& each : object.components()) Add(*each);
        });
    }
    std::string text;

private:
    void Add(Component& component) {
        text += fmt::format("\n  {} {} ", component.type().shortName, component.enabled());
        const auto* drawn = dynamic_cast<Renderer*>(&component);
        if (drawn && drawn->hasPropertyBlock()) text += "has own values ";
        // The cast to void* yields the start of the complete object, which can differ from the
        // address of its Component base.
        Add(component.type(), dynamic_cast<void*>(&component));
    }
    void Add(const Type& type, void* value) {
        using Kind = Type::Kind;
        const ValueAccess& access = *type.access;
        if (type.kind == Kind::Class) {
            for (const Field& field : type.fields) {
                if (field.isStatic || field.get) continue;
                text += fmt::format("{}= ", field.name);
                Add(*field.type, field.At(value));
            }
        } else if (type.kind == Kind::List) {
            for (size_t i = 0; i < access.count(value); ++i) Add(*type.element, access.at(value, i));
        } else if (type.kind == Kind::Reference || type.kind == Kind::Strong) {
            // A target is named but not entered, so objects that refer to each other cause no
            // endless recursion.
            const Object* target = access.object(value);
            text += target ? fmt::format("{} \"{}\" ", NameOf(typeid(*target)), target->name()) : "none ";
        } else if (access.toVariant && type.kind != Kind::Shared) {
            text += access.toVariant(value).ToText() + " ";
        }
    }
};

inline std::string SeenOf(const SceneObject& root) {
    return SeenTree(root).text;
}

// Returns the lines that differ, each from the word where the difference begins.
inline std::string Differences(const std::string& a, const std::string& b) {
    const std::vector<std::string> ours = Split(a, '\n'), theirs = Split(b, '\n');
    std::string all;
    for (size_t i = 0; i < std::max(ours.size(), theirs.size()); ++i) {
        const std::string our = i < ours.size() ? ours[i] : "none", their = i < theirs.size() ? theirs[i] : "none";
        if (our == their) continue;
        const auto [here, there] = std::mismatch(our.begin(), our.end(), their.begin(), their.end());
        const size_t from = our.rfind('=', size_t(here - our.begin()));
        // Goes back to the start of the field's name: if "width= 12" and "width= 15" differ at the
        // last digit, both are shown from "width=". Without a space before the name, npos + 1
        // wraps to 0, the start of the line.
        const size_t word = from == std::string::npos ? 0 : our.rfind(' ', from) + 1;
        all += fmt::format("{}: {}, not {}\n", our.substr(0, 30), our.substr(word, 60), their.substr(word, 60));
    }
    return all;
}

}  // namespace engine
