#include "engine/behaviour/BehaviourTree.h"

#include "engine/behaviour/StockTasks.h"
#include "engine/content/AssetKinds.h"
#include "engine/content/TreeReader.h"
#include "engine/core/Time.h"
#include "engine/json/Records.h"

namespace engine {
namespace {

std::shared_ptr<Variant>& VariableNamed(std::string name, ExternalBehaviour::Variables& variables) {
    std::shared_ptr<Variant>& variable = variables[std::move(name)];
    if (!variable) variable = std::make_shared<Variant>();
    return variable;
}

// Reads fields that may name a variable: {"variable": "prey"}. Anything else is the value itself.
class ValueReader : public JsonReferences {
public:
    explicit ValueReader(ExternalBehaviour::Variables& variables) : variables_(variables) {}

    void Read(JsonReader& in, const Type&, void*) override { in.Skip(); }
    bool ReadOther(JsonReader& in, const Type& type, void*) override {
        TellUnknownField(in, type.fullName);
        return false;
    }
    void ReadUndescribed(JsonReader& in, const Type& type, void* value) override {
        const std::string_view text = in.Skip();
        if (*type.info != typeid(TreeValue)) return;
        auto& field = *static_cast<TreeValue*>(value);
        JsonReader look = in.At(text);
        if (look.Peek() == JsonReader::Kind::Object) {
            look.BeginObject();
            if (look.NextMember() && look.key() == "variable")
                return field.Bind(VariableNamed(std::string(look.ReadText()), variables_));
        }
        JsonReader again = in.At(text);
        Variant given;
        ReadJson(again, TypeOf<Variant>(), &given, this);
        field = given;
    }

private:
    ExternalBehaviour::Variables& variables_;
};

void RefuseGaps(const Task& task, const std::string& name) {
    for (const std::unique_ptr<Task>& child : task.children()) {
        if (!child) throw FormatError(fmt::format("{}: a task is null", name));
        RefuseGaps(*child, name);
    }
}

}  // namespace

// ---- ExternalBehaviour: the tree as an asset

void ExternalBehaviour::Initialise() {
    if (initialised_) return;
    Variables nobodys;
    MakeTasks(nobodys);
    initialised_ = true;
}

std::unique_ptr<Task> ExternalBehaviour::MakeTasks(Variables& variables) const {
    std::unique_ptr<Task> root;
    OrderedMap<std::string, Variant> initial;
    ValueReader values(variables);
    JsonReader in(text_, name());
    in.BeginObject();
    while (in.NextMember()) {
        if (in.key() == "root")
            ReadJson(in, TypeOf<std::unique_ptr<Task>>(), &root, &values);
        else if (in.key() == "variables")
            ReadJson(in, TypeOf<OrderedMap<std::string, Variant>>(), &initial);
        else
            TellUnknownField(in, "ExternalBehaviour"), in.Skip();
    }
    in.End();
    if (root) RefuseGaps(*root, name());
    for (auto& [name, value] : initial)
        if (std::shared_ptr<Variant>& variable = VariableNamed(name, variables); variable->isNil()) *variable = value;
    return root;
}

// ---- BehaviourTree: the component that runs a tree

void BehaviourTree::SetExternalBehaviour(Strong<ExternalBehaviour> behaviour) {
    if (behaviour == externalBehaviour_) return;
    DisableBehaviour();
    if (madeFrom_) variables_.Clear();
    externalBehaviour_ = std::move(behaviour);
    root_ = nullptr;
    madeFrom_ = nullptr;
}

void BehaviourTree::Ready() {
    // `held` also returns a tree that was unloaded with its bundle: the tasks that were made from it stay valid.
    if (externalBehaviour_.held() == madeFrom_) return;
    madeFrom_ = externalBehaviour_.held();
    isSetUp_ = false;
    root_ = externalBehaviour_ ? externalBehaviour_->MakeTasks(variables_) : nullptr;
    if (root_) root_->ForEach([this](Task& task) { task.tree_ = this; });
}

// Returns the root task of the current tree; null without a tree. Creates the tasks and calls their SetUp first, if
// that hasn't happened yet.
std::shared_ptr<Task> BehaviourTree::SetUpTasks() {
    Ready();
    const std::shared_ptr<Task> root = root_;  // a task may give the component another tree
    if (root && !std::exchange(isSetUp_, true)) root->ForEach([](Task& task) { task.Guard([&] { task.SetUp(); }); });
    return root;
}

void BehaviourTree::SetVariable(const std::string& name, Variant value) {
    Ready();
    *VariableNamed(name, variables_) = std::move(value);
}

Variant BehaviourTree::GetVariable(const std::string& name) {
    Ready();
    const std::shared_ptr<Variant>* variable = variables_.Find(name);
    return variable ? **variable : Variant();
}

void BehaviourTree::SendEvent(const std::string& name, const Variant& first, const Variant& second) {
    if (auto listeners = events_.find(name); listeners != events_.end()) listeners->second.Fire(first, second);
}

void BehaviourTree::EnableBehaviour() {
    startedAt_ = Time::frameCount();
    if (std::exchange(paused_, false) || status_ == TaskStatus::Running) return;
    Ready();
    status_ = TaskStatus::Running;
    const int run = run_;
    SetUpTasks();
    if (run == run_) started.Fire(*this);
}

void BehaviourTree::DisableBehaviour(bool pause) {
    if (status_ != TaskStatus::Running) return;
    if (pause)
        paused_ = true;
    else
        End(TaskStatus::Inactive);
}

void BehaviourTree::Update() {
    if (std::exchange(justEnabled_, false) && startWhenEnabled) EnableBehaviour();
    if (status_ != TaskStatus::Running || paused_ || startedAt_ == Time::frameCount()) return;
    const std::shared_ptr<Task> root = SetUpTasks();
    if (root != root_ || status_ != TaskStatus::Running || paused_) return;
    time_ += Time::delta();
    const TaskStatus status = root ? root->Run() : TaskStatus::Success;
    if (status == TaskStatus::Success || status == TaskStatus::Failure) End(status);
}

void BehaviourTree::End(TaskStatus status) {
    ++run_;
    status_ = status;
    paused_ = false;
    const int run = run_;
    if (const std::shared_ptr<Task> root = root_) {
        root->Interrupt();
        root->ForEach([](Task& task) { task.Guard([&] { task.TreeEnd(); }); });
    }
    if (run != run_ || status_ != status) return;  // a task has started the tree anew
    if (restartWhenComplete && status != TaskStatus::Inactive) {
        status_ = TaskStatus::Running;
        startedAt_ = Time::frameCount();
        restarted.Fire(*this);
    } else {
        ended.Fire(*this);
    }
}

void AddBehaviourKinds() {
    Register<ExternalBehaviour>("engine.ExternalBehaviour");
    Register<BehaviourTree>("engine.BehaviourTree").Saved("externalBehaviour_");
    RegisterStockTasks();
    AssetKinds::Add<ExternalBehaviour>(
        "behaviour", [](AssetFile& file) { return MakeAsset<ExternalBehaviour>(file.name, std::string(file.text())); });
}

}  // namespace engine
