#include "client/debug/reflection/Debugger.h"

#include "client/debug/SceneRoots.h"
#include "client/debug/reflection/ReflectionUtility.h"
#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace client::ReflectionDebugger {

// ---- parsing command lines

void ReflectDebuggerParser::RegisterCommand(ReflectDebuggerCommand command) {
    for (const ReflectDebuggerCommand& each : m_Command)
        if (each.name == command.name)
            throw DuplicateKey(fmt::format("there is already a command \"{}\"", command.name));
    m_Command.push_back(std::move(command));
}

void ReflectDebuggerParser::Parse(const std::string& line) {
    if (Trim(line).empty()) return;
    const size_t blank = line.find(' ');
    const bool isAllWord = blank == line.npos || blank == 0;
    const std::string word(isAllWord ? line : std::string(Trim(line.substr(0, blank))));
    const std::string rest(isAllWord ? "" : std::string(Trim(line.substr(blank + 1))));
    for (size_t i = 0; i < m_Command.size(); ++i) {
        const ReflectDebuggerCommand command = m_Command[i];
        if (command.name != word) continue;
        return command.token ? command.executeArgs(Split(rest, command.token)) : command.execute(word);
    }
    if (const TreeNode found = debugger_.GetVariable(rest.empty() ? word : line)) debugger_.Log(*found);
}

// ---- variables and results

TreeNode ReflectDebuggerContext::GetVariable(const std::string& name) const {
    const auto found = m_TreeObjectVariables.find(name);
    return found == m_TreeObjectVariables.end() ? nullptr : found->second;
}
void ReflectDebuggerContext::Push(TreeNode result) {
    if (m_TreeObjectStack.size() == maxResults) m_TreeObjectStack.pop_front();
    m_TreeObjectStack.push_back(std::move(result));
}
TreeNode ReflectDebuggerContext::Pop() {
    TreeNode newest = Top();
    if (newest) m_TreeObjectStack.pop_back();
    return newest;
}

// ---- the console

void Debugger::Parse(const std::string& line) {
    Log(line);
    try {
        parser_.Parse(line);
    } catch (const std::exception& e) {
        Log(fmt::format("{}: {}", engine::NameOf(typeid(e)), e.what()));
    }
}

TreeNode Debugger::GetVariable(const std::string& path) {
    TreeNode found;
    const std::vector<std::string> parts = Split(path, '.');
    const auto [name, key] = GetSearchName(parts.front());
    const TreeNode variable = Get(name);
    if (variable && !name.empty() && (parts.size() > 1 || !key.empty()))
        found = variable->FindMember(parts, 1, key);
    else if ((found = Get(path)))
        found->Refresh(context_.maxTravelDepth);
    if (!found) Log("unable to find " + path);
    return found;
}

void Debugger::SetVariable(const std::string& name, const std::string& varName, Object* target) {
    TreeNode node = ReflectTreeObject::Create(varName, target);
    node->Refresh(context_.maxTravelDepth);
    context_.SetVariable(name, std::move(node));
}

static TreeNode RootOf(const std::string& typeName) {
    const Type* type = ReflectionUtility::GetTypeWithinAssembly(typeName);
    if (!type) throw KeyNotFound(fmt::format("there is no type \"{}\"", typeName));
    return ReflectTreeObject::Create(*type, typeName);
}

// Returns the single instance of a service: the result of its static operation "Instance" or, without one, the
// component found in a scene.
static Variant InstanceOf(const Type& type) {
    Variant::List nothing;
    const Operation* operation = type.FindOperation("Instance", size_t(0));
    if (operation && operation->isStatic) return operation->Call(nullptr, nothing);
    for (const SceneObject* root : SceneRoots())
        for (const SceneObject* object : root->Tree())
            if (Component* found = object->GetComponent(type)) return found;
    return {};
}

static TreeNode MemberOf(const TreeNode& root, const std::string& name) {
    if (TreeNode member = root->GetMember(name)) return member;
    const Type* type = name == "Instance" ? ReflectionUtility::GetTypeWithinAssembly(root->name) : nullptr;
    const Variant found = type ? InstanceOf(*type) : Variant();
    if (found.isNil()) return nullptr;
    TreeNode instance = ReflectTreeObject::CreateTemp(found, name);
    instance->name = name;
    instance->path = root->path + "." + name;
    return instance;
}

TreeNode Debugger::FindInstanceOf(const std::string& typeName, const std::string& instanceName) {
    return MemberOf(RootOf(typeName), instanceName);
}

TreeNode Debugger::Set(const std::string& typeName, const std::string& command, const std::string& varname) {
    const std::vector<std::string> parts = Split(command, '.');
    const TreeNode root = FindInstanceOf(typeName, parts.front());
    if (!root) throw KeyNotFound(fmt::format("{} has no member \"{}\"", typeName, parts.front()));
    TreeNode node = root;
    for (size_t i = 1; i < parts.size(); ++i) {
        const TreeNode next = node->GetMember(parts[i]);
        if (!next) {
            node->Refresh();
            throw KeyNotFound(fmt::format("<MISSING> : {}\n{}", parts[i], root->ToStringBuilder({}, 1)));
        }
        node = next;
    }
    node->Refresh(context_.maxTravelDepth);
    context_.SetVariable(varname, node);
    return node;
}

void Debugger::Print(const std::string& typeName, const std::string& command, const ReflectObjectPrintOption& option) {
    Log("$1>\n" + Set(typeName, command, "$1")->ToStringBuilder(option, 1));
}
void Debugger::Print(const std::string& varname, const ReflectObjectPrintOption& option) {
    const TreeNode variable = Get(varname);
    if (!variable) return Log("<undefined>");
    variable->Refresh(context_.maxTravelDepth);
    Log(varname + ">\n" + variable->ToStringBuilder(option, 1));
}

void Debugger::Log(const ReflectTreeObject& node) {
    Log(node.ToStringBuilder(context_.printOption, 1));
}

void Debugger::SetReturnValue(const Variant& result) {
    if (result.isNil()) return Log("\treturn <null>");
    const TreeNode node = ReflectTreeObject::CreateTemp(result, "RET_VAL");
    node->Refresh(context_.maxTravelDepth);
    Log(node->ToStringBuilder({}, 1));
    context_.Push(node);
}

void Debugger::Top() {
    const TreeNode newest = context_.Top();
    if (!newest) return Log("<EMPTY>");
    newest->Refresh(context_.maxTravelDepth);
    Log(newest->ToStringBuilder({}, 1));
}

// ---- commands

void Debugger::RegisterCommands() {
    const auto add = [this](const char* name, std::string tips, auto run) {
        parser_.RegisterCommand(
            {.name = name, .execute = nullptr, .executeArgs = std::move(run), .tips = std::move(tips)});
    };
    add("set",
        "设置变量\r\n"
        "    set <var_name> <type_name> <member_name> or set <to_var_name> <from_var_name>\r\n"
        "    example:\r\n"
        "        set a Framework.ChatInterface Instance\r\n"
        "        将 Framework.ChatInterface.Instance 设置到变量a\r\n"
        "        输入 a 执行就可以查看a变量成员变量\r\n",
        [this](const std::vector<std::string>& args) { RunSet(args); });
    add("setv", "设置变量\r\n    setv <var_name> <var_value>\r\n",
        [this](const std::vector<std::string>& args) { RunSetValue(args); });
    add("invoke", "调用函数\r\n    invoke <var_name> <func_name> <arg_0>,<arg_1>,...\r\n",
        [this](const std::vector<std::string>& args) { RunInvoke(args); });
    add("top", "打印堆栈顶端\r\n    top\r\n", [this](const std::vector<std::string>&) {
        if (const TreeNode newest = context_.Top()) Log(*newest);
    });
    add("help", "", [this](const std::vector<std::string>&) { RunHelp(); });
}

void Debugger::WrongCommand(const std::string& word) {
    for (const ReflectDebuggerCommand& command : parser_.commands())
        if (command.name == word) Log("wrong command" + command.tips);
}

void Debugger::RunSet(const std::vector<std::string>& args) {
    TreeNode found;
    if (args.size() == 1)
        found = context_.Top();
    else if (args.size() == 2)
        found = GetVariable(args[1]);
    else if (args.size() == 3)
        found = FindInstanceOf(args[1], args[2]);
    else
        return WrongCommand("set");
    if (found) context_.SetVariable(args[0], found);
}

void Debugger::RunSetValue(const std::vector<std::string>& args) {
    const TreeNode variable = GetVariable(args[0]);
    if (!variable) return WrongCommand("setv");
    if (args.size() < 2) throw BadArgument("setv wants a value");
    variable->SetValue(args[1]);
}

void Debugger::RunInvoke(const std::vector<std::string>& args) {
    const TreeNode variable = GetVariable(args[0]);
    if (!variable) return;
    if (args.size() < 2) throw BadArgument("invoke wants the name of an operation");
    std::string joined;
    for (size_t i = 2; i < args.size(); ++i) joined += args[i] + " ";
    std::vector<std::string> arguments;
    SplitStingCommand(Trim(joined), arguments);
    SetReturnValue(variable->Invoke(args[1], arguments));
}

void Debugger::RunHelp() {
    for (const ReflectDebuggerCommand& command : parser_.commands()) {
        if (command.tips.empty()) continue;
        Log(std::string(22, '-'));
        Log("命令 : " + command.name);
        Log(command.tips);
    }
}

void Debugger::SplitStingCommand(std::string_view inputCommand, std::vector<std::string>& resultArgs) {
    int brackets = 0, braces = 0;
    size_t start = 0;
    for (size_t i = 0; i < inputCommand.size(); ++i) {
        const char c = inputCommand[i];
        brackets += (c == '[') - (c == ']');
        braces += (c == '{') - (c == '}');
        if (c != ',' || brackets != 0 || braces != 0) continue;
        resultArgs.emplace_back(inputCommand.substr(start, i - start));
        start = i + 1;
    }
    if (start < inputCommand.size()) resultArgs.emplace_back(inputCommand.substr(start));
}

}  // namespace client::ReflectionDebugger
