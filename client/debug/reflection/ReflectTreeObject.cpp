/*
 * Turns live objects into trees of nodes that can be searched by path, changed from text, called
 * and printed. A node finds its value through an accessor that begins at its owner's accessor, so
 * a lookup follows the chain down from the root each time. Refresh rebuilds either the children of
 * an object or the items of a container; printing walks what was built but reads texts and counts
 * anew. FindMember refreshes the nodes on its way, so it needs no earlier Refresh, while a tree
 * shows its members in print after a refresh.
 */
#include "client/debug/reflection/ReflectTreeObject.h"

#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace client::ReflectionDebugger {
namespace {

// Texts and numbers have no members to show.
bool DontGetMembers(const Type& type) {
    // Lists, maps and references count as memberless too, so callers pass the type behind a
    // reference, not the reference's own.
    return type.kind != Type::Kind::Class;
}

// Returns true for classes of the engine and the system. Values of such a class are listed without their members.
bool IsGetMemberWithinStop(const Type& type) {
    // The first two texts match anywhere in the name, the other two at its start.
    const std::string name = engine::NameOf(*type.info);
    return name.find("System") != name.npos || name.find("Kiln") != name.npos || name.starts_with("engine.") ||
           name.starts_with("engine::");
}

// A missing type gives Object. Callers that want to mark a missing value set Unknown themselves.
ContainerType KindOf(const Type* type) {
    if (type && type->kind == Type::Kind::Map) return ContainerType::Dictionary;
    if (type && type->kind == Type::Kind::List) return ContainerType::ArrayOrList;
    return ContainerType::Object;
}

// Returns the members to show, fields before properties.
std::vector<const Field*> MembersOf(const Type* type) {
    std::vector<const Field*> members;
    if (!type || DontGetMembers(*type)) return members;
    for (const Field& field : type->fields)
        if (!field.isObsolete) members.push_back(&field);
    // Members with a getter are properties. The partition is stable, so both groups keep the order
    // in which the type lists them.
    std::ranges::stable_partition(members, [](const Field* field) { return !field->get; });
    return members;
}

std::string ShortNameOf(const Type& type) {
    if (type.kind == Type::Kind::List) return fmt::format("List<{}>", ShortNameOf(*type.element));
    if (type.kind == Type::Kind::Map)
        return fmt::format("Dictionary<{}, {}>", ShortNameOf(*type.key), ShortNameOf(*type.element));
    if (!type.shortName.empty()) return type.shortName;
    const std::string name = engine::NameOf(*type.info);
    // Without a short name, the part after the last colon is used: "client::Wolf" gives "Wolf".
    const size_t end = name.rfind(':');
    return end == name.npos ? name : name.substr(end + 1);
}

}  // namespace

// In "list[3]", open is 4 and close is 6, so the key is the one character at index 5. "[3]" comes
// back whole as the name, and "list[3" gives "list" with an empty key.
std::pair<std::string, std::string> GetSearchName(const std::string& part) {
    const size_t open = part.find('[');
    if (open == part.npos || open == 0) return {part, ""};
    const size_t close = part.find(']', open);
    return {part.substr(0, open), close == part.npos ? "" : part.substr(open + 1, close - open - 1)};
}

// ---- creating nodes

TreeNode ReflectTreeObject::Create(const Type& type, const std::string& name) {
    // The node gets no accessor, which is how TypeOfNow recognises a node of static members.
    auto node = std::make_shared<ReflectTreeObject>();
    node->name = node->path = name;
    node->type_ = &type;
    return node;
}
TreeNode ReflectTreeObject::Create(const std::string& name, Object* object) {
    // A null object still gets an accessor, so the node counts as a missing value and shows no
    // members, not even static ones.
    TreeNode node = Create(object ? Type::Of(*object) : TypeOf<Variant>(), name);
    node->accessor_ = ValueAccessorFactory::Create(object);
    return node;
}
TreeNode ReflectTreeObject::CreateCount(const std::string& path, size_t count) {
    TreeNode node = Create(TypeOf<int>(), "<Count>");
    node->path = path;
    node->accessor_ = ValueAccessorFactory::Create(Variant(int(count)));
    return node;
}
// The value isn't reachable from a variable, so its path is empty. If the accessor leads to an
// object inside the value, that object's type replaces Variant.
TreeNode ReflectTreeObject::CreateTemp(const Variant& value, const std::string& name) {
    if (value.isNil()) return None();
    TreeNode node = Create(TypeOf<Variant>(), "<TEMP_" + name + ">");
    node->path.clear();
    node->accessor_ = ValueAccessorFactory::Create(value);
    if (const Living found = node->value()) node->type_ = found.type;
    return node;
}
// The text is both name and value, so a placeholder is readable wherever either is printed.
TreeNode ReflectTreeObject::Marker(const std::string& text) {
    TreeNode node = Create(TypeOf<std::string>(), text);
    node->path.clear();
    node->accessor_ = ValueAccessorFactory::Create(text);
    return node;
}

TreeNode ReflectTreeObject::Member(const Field& field) {
    auto node = std::make_shared<ReflectTreeObject>();
    node->name = field.name;
    node->path = path + "." + node->name;
    node->type_ = field.type;
    // A field of kind Class lies inside its owner rather than behind a pointer. Print shows the
    // value of such a node even when not verbose.
    node->isRecord_ = field.type->kind == Type::Kind::Class;
    // Handing over this node's accessor extends the chain. It is null below a node of static
    // members, which static fields accept.
    node->accessor_ = ValueAccessorFactory::CreateField(accessor_, name, field);
    return node;
}

// ---- reading values

std::string ReflectTreeObject::GetToStringValue() const {
    if (!type_ || !accessor_) return "<NULL>";
    try {
        return value().Text();
    } catch (const std::exception& e) {
        return fmt::format("<{}>", e.what());  // the getter has thrown
    }
}
std::string ReflectTreeObject::GetTypeName() const {
    return type_ ? ShortNameOf(*type_) : "";
}

size_t ReflectTreeObject::Count() const {
    const Living container = value().Target();
    if (!container) return 0;
    if (container.type->kind == Type::Kind::List) return container.type->access->count(container.at);
    // Entries of a map are counted by visiting them, so the cost grows with its size. Values that
    // aren't containers give 0.
    size_t count = 0;
    if (container.type->kind == Type::Kind::Map)
        container.type->access->forEach(container.at, [&](const void*, void*) { ++count; });
    return count;
}

void ReflectTreeObject::Refresh(int maxTravelDepth) {
    children.clear();
    items_.clear();
    const Living now = value().Target();
    // The live type wins over the declared one, so a Variant that holds a list is shown as a list.
    // A missing value falls back to the declared type.
    contianerType = KindOf(now ? now.type : type_);
    if (isContainer()) return VisitItems();
    Visited visited;
    AddMembers(maxTravelDepth, visited);
}

// Returns the type of the current value or, for a node of static members, the type that has them. Returns null if the
// value is missing.
const Type* ReflectTreeObject::TypeOfNow(const Living& now) const {
    // A node with an accessor but no value yields null, which keeps the members of a null object
    // from being listed.
    if (now) return now.type;
    return accessor_ ? nullptr : type_;
}

void ReflectTreeObject::AddMembers(int depthLeft, Visited& visited) {
    const Living now = value().Target();
    const std::vector<const Field*> members = MembersOf(TypeOfNow(now));
    // The depth is tested before the insertion, so an object reached with no depth left isn't
    // marked as visited and can still be opened elsewhere. With a depth of 1, the root's members
    // are added and their own calls return here.
    if (depthLeft < 1 || members.empty() || (now && !visited.insert(now.at).second)) return;
    for (const Field* field : members)
        if (now || field->isStatic) AddMember(*field, depthLeft, visited);
}

// Containers get their items whatever depth is left; other values open their members one level
// less deep. Values of engine and system classes get a node but no children.
void ReflectTreeObject::AddMember(const Field& field, int depthLeft, Visited& visited) {
    TreeNode member = Member(field);
    const Living value = member->value().Target();
    member->contianerType = value ? KindOf(value.type) : ContainerType::Unknown;
    if (member->isContainer())
        member->VisitItems();
    else if (value && !IsGetMemberWithinStop(*value.type))
        member->AddMembers(depthLeft - 1, visited);
    children.push_back(std::move(member));
}

// The node keeps the index, not the element, so it later shows whatever is then at that place. Its
// path is that of the container.
TreeNode ReflectTreeObject::Item(size_t index) {
    auto node = std::make_shared<ReflectTreeObject>();
    node->name = std::to_string(index);
    node->path = path;
    node->accessor_ = ValueAccessorFactory::CreateElement(accessor_, index);
    const Living value = node->value();
    node->type_ = value.type;
    // An element that is a null reference has no target type and so becomes Object, while an index
    // without an element becomes Unknown.
    node->contianerType = value ? KindOf(value.Target().type) : ContainerType::Unknown;
    return node;
}
// The entry is found by the text of its key. The node is named after the value's text, not the
// key.
TreeNode ReflectTreeObject::Entry(const std::string& key) {
    auto node = std::make_shared<ReflectTreeObject>();
    node->path = path;
    node->accessor_ = ValueAccessorFactory::CreateEntry(accessor_, key);
    const Living value = node->value();
    node->type_ = value.type;
    node->name = value ? value.type->Get(value.at).ToText() : "<NULL>";
    return node;
}

void ReflectTreeObject::VisitItems() {
    const Living container = value().Target();
    if (!container) return;
    if (contianerType == ContainerType::ArrayOrList) {
        // Larger lists are cut off here, but Count still reports their full size.
        const size_t count = std::min(Count(), maxPrintedItems);
        for (size_t i = 0; i < count; ++i) {
            items_.push_back(Item(i));
            // Lists within lists are filled right away, since an item gets no separate refresh
            // before printing.
            if (items_.back()->isContainer()) items_.back()->VisitItems();
        }
        return;
    }
    container.type->access->forEach(container.at, [&](const void* key, void*) {
        // Each entry adds two nodes, so the limit is 1000 entries. The walk itself goes on to the
        // end without adding more.
        if (items_.size() >= 2 * maxPrintedItems) return;
        const std::string text = container.type->key->Get(key).ToText();
        TreeNode keyNode = Create(*container.type->key, text);
        keyNode->path.clear();
        keyNode->accessor_ = ValueAccessorFactory::CreateKey(*container.type->key, key);
        items_.push_back(std::move(keyNode));
        // The value must directly follow its key, because Print tells them apart by even and odd
        // positions.
        items_.push_back(Entry(text));
    });
}

// Replaces the child of that name with a new node, which moves to the end of the children; the
// others stay as they are. The new node gets items if it is a container, but no members, as a
// depth of 1 is used up by the node itself. Obsolete members aren't found.
TreeNode ReflectTreeObject::GetMember(const std::string& name) {
    if (isContainer()) return nullptr;
    std::erase_if(children, [&](const TreeNode& child) { return child->name == name; });
    Visited visited;
    for (const Field* field : MembersOf(TypeOfNow(value().Target())))
        if (field->name == name) AddMember(*field, 1, visited);
    for (const TreeNode& child : children)
        if (child->name == name) return child;
    return nullptr;
}

// For {"wolf", "targets[2]", "name"} from index 1, the first call gets "targets" and passes on the
// key "2". The next call takes item 2 and searches it with an empty key, still at index 2. That
// gets "name", and the call with index 3 returns the node.
TreeNode ReflectTreeObject::FindMember(const std::vector<std::string>& parts, size_t depthIndex,
                                       const std::string& key) {
    // The branches below depend on the container type, which is known only after a refresh.
    Refresh();
    if (!key.empty() && contianerType == ContainerType::Dictionary) {
        const TreeNode entry = Entry(key);
        const Living value = entry->value();
        // The result is a temporary node that holds the value, so it can be read but not written.
        return value ? CreateTemp(value.type->Get(value.at), "DICT_VAL = " + key) : KeyNotFound();
    }
    if (!key.empty() && contianerType == ContainerType::ArrayOrList) {
        // A key that isn't a number gives null, whereas a number outside the list gives a visible
        // placeholder.
        const auto index = ParseNumber<int>(key);
        if (!index) return nullptr;
        if (*index < 0 || size_t(*index) >= Count()) return OutOfRange();
        return Item(size_t(*index))->FindMember(parts, depthIndex, "");
    }
    // Returns a copy, since a node can't get the shared pointer that owns it from `this`. The copy
    // shares the accessor and the child nodes.
    if (depthIndex >= parts.size()) return std::make_shared<ReflectTreeObject>(*this);
    const auto [member, memberKey] = GetSearchName(parts[depthIndex]);
    // This comes before GetMember, which returns null for containers.
    if (isContainer() && member == "count") return CreateCount(path, Count());
    const TreeNode next = GetMember(member);
    return next ? next->FindMember(parts, depthIndex + 1, memberKey) : nullptr;
}

// ---- writing and calling

void ReflectTreeObject::SetValue(const std::string& text) {
    // The type is null for an item or entry that had no value when its node was made; the accessor
    // is null for a node of static members.
    if (!type_) throw InvalidOperation("type is null");
    if (!accessor_) throw InvalidOperation("valueAccessor is null");
    accessor_->SetValue(text);
}

Variant ReflectTreeObject::Invoke(const std::string& member, const std::vector<std::string>& arguments) {
    const Living now = value().Target();
    // The declared type lets static operations be called even when the object is null.
    const Type* type = now ? now.type : type_;
    // An overload with the right number of arguments is preferred. The search by name alone lets a
    // wrong number be reported as such instead of as an unknown method.
    const Operation* operation = type ? type->FindOperation(member, arguments.size()) : nullptr;
    if (!operation && type) operation = type->FindOperation(member);
    if (!operation) throw engine::KeyNotFound("unable to find method " + member);
    if (!operation->isStatic && !now) throw MissingObject(name + " is null");
    Variant::List values;
    for (size_t i = 0; i < arguments.size() && i < operation->parameters.size(); ++i) {
        const Type* parameter = Type::Find(*operation->parameters[i]);
        // An argument whose parameter type isn't found is passed on as text.
        values.push_back(parameter ? Convert(*parameter, arguments[i]) : Variant(arguments[i]));
    }
    // With one parameter and three arguments, the first is converted and then this throws, so an
    // error in converting it is reported first.
    if (arguments.size() > operation->parameters.size())
        throw BadArgument(fmt::format("{} takes {} arguments", member, operation->parameters.size()));
    return operation->Call(now.at, values);
}

// ---- printing

std::string ReflectTreeObject::ToStringBuilder(const ReflectObjectPrintOption& option, int depth) const {
    std::string text;
    Print(text, "", ContainerType::Object, option, depth, 0);
    return text;
}

void ReflectTreeObject::Print(std::string& text, std::string_view prefix, ContainerType parent,
                              const ReflectObjectPrintOption& option, int depth, int childIndex) const {
    const std::string_view label = parent != ContainerType::Dictionary ? std::string_view(name)
                                   : childIndex % 2 == 0               ? "<Key>"
                                                                       : "<Value>";
    text += fmt::format("{}{}{}: {{", std::string(size_t(depth), '\t'), prefix, label);
    // The range test relies on the order of the kinds in Type::Kind, from Bool to Any.
    const bool isPlain = type_ && !isContainer() && type_->kind >= Type::Kind::Bool && type_->kind <= Type::Kind::Any;
    // Items of containers always show their value, since their path is at most that of the
    // container.
    if (option.verbose || isPlain || isRecord_ || parent >= ContainerType::Dictionary)
        text += fmt::format("value: {}, ", GetToStringValue());
    text += fmt::format("path: {}, ", path);
    if (option.verbose) text += fmt::format(",{},{}", GetTypeName(), isProperty ? "True" : "False");
    text += "}\n";
    for (const TreeNode& child : children) child->Print(text, "", contianerType, option, depth + 1, 0);
    if (isContainer()) PrintItems(text, option, depth + 1);
}

void ReflectTreeObject::PrintItems(std::string& text, const ReflectObjectPrintOption& option, int depth) const {
    // The count is read now, while the items date from the last refresh. A list of 1500 shows that
    // count above 1000 items.
    text += fmt::format("{}<Container>: {{count: {}, type: {}}} \n", std::string(size_t(depth), '\t'), Count(),
                        TypeOf<ContainerType>().EnumName(int(contianerType)));
    for (size_t i = 0; i < items_.size(); ++i)
        items_[i]->Print(text, "- ", contianerType, option, depth + 1,
                         contianerType == ContainerType::Dictionary ? int(i) : 0);
}

}  // namespace client::ReflectionDebugger
