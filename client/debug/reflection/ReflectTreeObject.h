// A live object as a tree for display: a node for each member, and for each element or entry of a container.
//
//     auto wolf = ReflectTreeObject::Create("wolf", &creature);
//     wolf->Refresh();
//     wolf->FindMember({"wolf", "targets[2]", "name"}, 1, "")->SetValue("Rex");
//     std::string text = wolf->ToStringBuilder({}, 1);
//
// Nodes store the path to their values, not the values: after a refresh they show the current ones.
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
    // further items of a container aren't printed, but can still be counted and accessed
    static constexpr size_t maxPrintedItems = 1000;

    std::string name, path;
    bool isProperty = false;
    ContainerType contianerType = ContainerType::Unknown;
    std::vector<TreeNode> children;

    // creates a node for the static members of a type
    static TreeNode Create(const Type& type, const std::string& name);
    static TreeNode Create(const std::string& name, Object* object);
    static TreeNode CreateCount(const std::string& path, size_t count);
    // Creates a node called "<TEMP_name>" for a value. Returns None() for nil.
    static TreeNode CreateTemp(const Variant& value, const std::string& name);
    // Placeholders for values that don't exist.
    static TreeNode OutOfRange() { return Marker("<OUT_OF_RANGE>"); }
    static TreeNode KeyNotFound() { return Marker("<KEY_NOT_FOUND>"); }
    static TreeNode None() { return Marker("<NONE>"); }

    bool isContainer() const { return contianerType >= ContainerType::Dictionary; }
    Living value() const { return accessor_ ? accessor_->Find() : Living{}; }
    std::string GetToStringValue() const;
    std::string GetTypeName() const;
    size_t Count() const;  // number of elements, for containers

    void Refresh(int maxTravelDepth = 1);
    // Returns the node of a member, or null if there is no such member.
    TreeNode GetMember(const std::string& name);
    // Finds a node below this one by the path `parts`, beginning at index `depthIndex`. Each part may end with a key in
    // brackets, as in "targets[2]". If `key` isn't empty, the search begins at this node's element or entry with that
    // key.
    TreeNode FindMember(const std::vector<std::string>& parts, size_t depthIndex, const std::string& key);

    void SetValue(const std::string& text);
    // Calls an operation with arguments given as text. Returns nil if the operation returns nothing.
    Variant Invoke(const std::string& member, const std::vector<std::string>& arguments = {});

    std::string ToStringBuilder(const ReflectObjectPrintOption& option, int depth) const;

private:
    static TreeNode Marker(const std::string& text);
    TreeNode Member(const Field& field);
    using Visited = std::set<const void*>;
    const Type* TypeOfNow(const Living& now) const;
    // Adds nodes for the members, their own members and so on, `depthLeft` levels deep. Skips the members of objects in
    // `visited`, since objects may refer to each other.
    void AddMembers(int depthLeft, Visited& visited);
    void AddMember(const Field& field, int depthLeft, Visited& visited);
    void VisitItems();
    TreeNode Item(size_t index);
    TreeNode Entry(const std::string& key);
    void Print(std::string& text, std::string_view prefix, ContainerType parent, const ReflectObjectPrintOption& option,
               int depth, int childIndex) const;
    void PrintItems(std::string& text, const ReflectObjectPrintOption& option, int depth) const;

    const Type* type_ = nullptr;  // the value's declared type; for a node of static members, the type that has them
    bool isRecord_ = false;       // whether the value is stored within its owner, such as a position
    ValueAccessorPtr accessor_;
    std::vector<TreeNode> items_;  // for a dictionary, keys and values alternate
};

// Splits "list[3]" into "list" and "3". The key is empty if there is no bracket after the first character.
std::pair<std::string, std::string> GetSearchName(const std::string& part);

}  // namespace client::ReflectionDebugger
