// A console that inspects live objects. It keeps named variables and the latest results of calls.
//
//     Debugger debugger;
//     debugger.RegisterCommands();
//     debugger.echoAction = [](const std::string& text) { Show(text); };
//     debugger.SetVariable("wolf", "wolf", &creature);
//     debugger.Parse("wolf.targets[2].name");       // shows it
//     debugger.Parse("setv wolf.level 5");
//     debugger.Parse("invoke wolf Say \"hello\"");   // "top" shows the result, "set r" stores it in a variable
//
// If a line fails, its error is shown. Variables and results are kept.
#pragma once

#include "client/debug/reflection/ReflectTreeObject.h"

namespace client::ReflectionDebugger {

class Debugger;

struct ReflectDebuggerCommand {
    std::string name;
    char token = ' ';  // separates the arguments; 0: the command takes none
    std::function<void(const std::string& word)> execute;
    std::function<void(const std::vector<std::string>& args)> executeArgs;
    std::string tips;
};

class ReflectDebuggerParser {
public:
    explicit ReflectDebuggerParser(Debugger& debugger) : debugger_(debugger) {}
    void RegisterCommand(ReflectDebuggerCommand command);  // throws if the name is taken
    void Parse(const std::string& line);
    const std::vector<ReflectDebuggerCommand>& commands() const { return m_Command; }

private:
    Debugger& debugger_;
    std::vector<ReflectDebuggerCommand> m_Command;  // in the order in which they were registered
};

class ReflectDebuggerContext {
public:
    static constexpr size_t maxResults = 21;
    int maxTravelDepth = 1;
    ReflectObjectPrintOption printOption;

    void SetVariable(const std::string& name, TreeNode variable) { m_TreeObjectVariables[name] = std::move(variable); }
    TreeNode GetVariable(const std::string& name) const;
    void Push(TreeNode result);
    TreeNode Top() const { return m_TreeObjectStack.empty() ? nullptr : m_TreeObjectStack.back(); }
    TreeNode Pop();

private:
    std::map<std::string, TreeNode> m_TreeObjectVariables;
    std::deque<TreeNode> m_TreeObjectStack;  // the latest results of calls, the newest last
};

class Debugger {
public:
    std::function<void(const std::string& text)> echoAction;

    void RegisterCommands();
    void Parse(const std::string& line);

    TreeNode GetVariable(const std::string& path);
    TreeNode Get(const std::string& name) const { return context_.GetVariable(name); }
    void SetVariable(const std::string& name, const std::string& varName, Object* target);
    // Returns a static member of a type, or null if the type has none of that name.
    TreeNode FindInstanceOf(const std::string& typeName, const std::string& instanceName);
    TreeNode Set(const std::string& typeName, const std::string& command, const std::string& varname);
    void Print(const std::string& typeName, const std::string& command, const ReflectObjectPrintOption& option);
    void Print(const std::string& varname, const ReflectObjectPrintOption& option);
    // Returns the text that Log would show, without refreshing the node.
    static std::string PrintString(const TreeNode& node) { return node ? node->ToStringBuilder({}, 1) : ""; }
    void SetReturnValue(const Variant& result);
    void Top();
    void Log(const ReflectTreeObject& node);
    void Log(const std::string& text) const {
        if (echoAction) echoAction(text);
    }

    ReflectDebuggerContext& context() { return context_; }
    ReflectDebuggerParser& parser() { return parser_; }

    // Splits arguments at commas outside brackets: "1,[2,3],{4,5}" gives three texts.
    static void SplitStingCommand(std::string_view inputCommand, std::vector<std::string>& resultArgs);

    BOOST_DESCRIBE_CLASS(Debugger, (),
                         (RegisterCommands, Parse, GetVariable, Get, SetVariable, FindInstanceOf, Set, PrintString,
                          SetReturnValue, Top),
                         (), ())

private:
    void RunSet(const std::vector<std::string>& args);
    void RunSetValue(const std::vector<std::string>& args);
    void RunInvoke(const std::vector<std::string>& args);
    void RunHelp();
    void WrongCommand(const std::string& word);

    ReflectDebuggerContext context_;
    ReflectDebuggerParser parser_{*this};
};

}  // namespace client::ReflectionDebugger
