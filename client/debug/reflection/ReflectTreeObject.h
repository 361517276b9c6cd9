// A living object as a tree for people: a node for each member, and for each element and entry of what it holds.
//
//     auto wolf = ReflectTreeObject::Create("wolf", &creature);
//     wolf->Refresh();
//     wolf->FindMember({"wolf", "targets[2]", "name"}, 1, "")->SetValue("Rex");
//     std::string text = wolf->ToStringBuilder({}, 1);
//
// Nodes keep the way to their values, not the values: after a refresh they show what is there now.
#pragma once

#include "client/debug/reflection/ValueAccessor.h"

namespace client::ReflectionDebugger {

enum class ContainerType { Unknown = 0, Object = 1, Dictionary = 2, ArrayOrList = 3 };
BOOST_DESCRIBE_ENUM(ContainerType, Unknown, Object, Dictionary, ArrayOrList)

struct ReflectObjectPrintOption {
    bool verbose = false;
};

class ReflectTreeObject;
using TreeNode = std::shared_ptr<ReflectTreeObject>;

class ReflectTreeObject {
public:
    static constexpr size_t mostPrintedItems = 1000;  // count, index and key reach all

    std::string name, path;
    bool isProperty = false;
    ContainerType contianerType = ContainerType::Unknown;
    std::vector<TreeNode> children;

    static TreeNode Create(const Type& type, const std::string& name);  // its static side
    static TreeNode Create(const std::string& name, Object* object);
    static TreeNode CreateCount(const std::string& path, size_t count);
    static TreeNode CreateTemp(const Variant& value, const std::string& name);  // "<TEMP_name>"; none: `None`
    // In place of what isn't there.
    static TreeNode OutOfRange() { return Marker("<OUT_OF_RANGE>"); }
    static TreeNode KeyNotFound() { return Marker("<KEY_NOT_FOUND>"); }
    static TreeNode None() { return Marker("<NONE>"); }

    bool isContainer() const { return contianerType >= ContainerType::Dictionary; }
    Living value() const { return accessor_ ? accessor_->Find() : Living{}; }
    std::string GetToStringValue() const;
    std::string GetTypeName() const;
    size_t Count() const;  // of a container

    void Refresh(int maxTravelDepth = 1);
    // The member of that name; none when there is none.
    TreeNode GetMember(const std::string& name);
    // `parts`: the path, each with its key: "targets[2]". `key` belongs to this node.
    TreeNode FindMember(const std::vector<std::string>& parts, size_t depthIndex, const std::string& key);

    void SetValue(const std::string& text);
    // Calls an operation with typed arguments; nil when it gives nothing.
    Variant Invoke(const std::string& member, const std::vector<std::string>& arguments = {});

    std::string ToStringBuilder(const ReflectObjectPrintOption& option, int depth) const;

private:
    static TreeNode Marker(const std::string& text);
    TreeNode Member(const Field& field);
    // Its children: the members, and theirs down to `depthLeft`. Objects refer to each other, so each is looked at
    // once.
    using Visited = std::set<const void*>;
    const Type* TypeOfNow(const Living& now) const;
    void AddMembers(int depthLeft, Visited& visited);
    void AddMember(const Field& field, int depthLeft, Visited& visited);
    void VisitItems();
    TreeNode Item(size_t index);
    TreeNode Entry(const std::string& key);
    void Print(std::string& text, std::string_view prefix, ContainerType parent, const ReflectObjectPrintOption& option,
               int depth, int childIndex) const;
    void PrintItems(std::string& text, const ReflectObjectPrintOption& option, int depth) const;

    const Type* type_ = nullptr;  // as declared, or the static side
    bool isRecord_ = false;       // a value that lies inside its owner, such as a place
    ValueAccessorPtr accessor_;
    std::vector<TreeNode> items_;  // of a dictionary key and value by turns
};

// "list[3]" is "list" and "3"; no key without a bracket behind the first character.
std::pair<std::string, std::string> GetSearchName(const std::string& part);

}  // namespace client::ReflectionDebugger
