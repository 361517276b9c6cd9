#include "engine/content/SceneFile.h"

#include "engine/content/Bundle.h"
#include "engine/content/TreeReader.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"

namespace engine {
namespace {

std::map<std::string, SceneFile::Part, std::less<>>& parts() {
    static auto* parts = new std::map<std::string, SceneFile::Part, std::less<>>;
    return *parts;
}
std::map<const Type*, SceneFile::Preparation>& preparations() {
    static auto* preparations = new std::map<const Type*, SceneFile::Preparation>;
    return *preparations;
}

// Returns how much of each frame loading may take, in seconds.
double share() {
    switch (Application::backgroundLoadingPriority) {
        case LoadingPriority::Low:
            return 0.002;
        case LoadingPriority::BelowNormal:
            return 0.004;
        case LoadingPriority::Normal:
            return 0.01;
        default:
            return std::numeric_limits<double>::infinity();
    }
}

// A scene that is being loaded: its objects are created, filled, prepared by other threads, and brought to life.
class Arrival {
public:
    Arrival(Scene& scene, Bundle& bundle, const std::string& name, Bytes text)
        : scene_(scene),
          file_{.name = name, .kind = "scene", .bytes = std::move(text), .bundle = &bundle},
          in_(file_.text(), file_.name),
          whole_(in_.left()),
          builder_(&scene, nullptr),
          reader_(in_, builder_, file_) {
        in_.BeginObject();
    }

    // Continues loading, for as long as one frame allows. Returns how much is done, from 0 to 1.
    float Advance() {
        const double end = Time::realTime() + share();
        bool more = true;
        while (more && Time::realTime() < end) more = !isRead_ ? Read() : reader_.FillNext();
        // At most 0.98, because the jobs that prepare the components begin only after all components were filled.
        if (more) return 0.49f * (1 - float(in_.left()) / float(whole_)) + 0.49f * (isRead_ ? reader_.filled() : 0);
        if (!jobs_) jobs_ = BeginJobs();
        const bool ready = std::all_of(jobs_->begin(), jobs_->end(), [](auto& job) { return job->isDone(); });
        return ready ? 1 : 0.99f;
    }

    void Finish() {
        for (const SceneFile::Part* part : found_)
            if (part->placed) part->placed(scene_);
        builder_.Finish();
    }

private:
    // Reads the next part of the scene's text: one object with its children, or another member. Always returns true,
    // for "more to do": the components still have to be filled.
    bool Read() {
        if (inObjects_) {
            inObjects_ = in_.NextItem();
            if (inObjects_) reader_.ReadTree();
        } else if (!in_.NextMember()) {
            in_.End();
            isRead_ = true;
        } else if (in_.key() == "objects") {
            in_.BeginList();
            inObjects_ = true;
        } else if (const SceneFile::Part* part = SceneFile::FindPart(in_.key())) {
            AssetReferences references(file_);
            ReadJson(in_, *part->type, part->of(scene_), &references);
            found_.push_back(part);
        } else {
            TellUnknownField(in_, "Scene");
            in_.Skip();
        }
        return true;
    }

    std::vector<JobHandle> BeginJobs() {
        std::vector<JobHandle> jobs;
        auto beginFor = [&](Component& component) {
            for (const auto& [type, begin] : preparations())
                if (component.type().Is(*type))
                    if (JobHandle job = begin(component)) jobs.push_back(std::move(job));
        };
        for (SceneObject* root : builder_.roots())
            root->ForEachInTree([&](SceneObject& object) {
                for (const std::unique_ptr<Component>& component : object.components()) {
                    try {
                        beginFor(*component);
                    } catch (const Failure& e) {
                        LogError("{}: {}", component->Describe(), e.what());
                    }
                }
            });
        return jobs;
    }

    Scene& scene_;
    AssetFile file_;
    JsonReader in_;
    const size_t whole_;
    TreeBuilder builder_;
    TreeReader reader_;
    bool inObjects_ = false, isRead_ = false;
    std::vector<const SceneFile::Part*> found_;
    std::optional<std::vector<JobHandle>> jobs_;
};

// Loads a scene step by step: first its text and assets, then its objects, which an `Arrival` creates.
class SceneLoader {
public:
    SceneLoader(Bundle& bundle, std::string name) : bundle_(&bundle), name_(std::move(name)) {}
    ~SceneLoader() {
        if (assets_) assets_->Cancel();
    }
    SceneLoader(const SceneLoader&) = delete;

    float Advance(Scene& scene) {
        if (!bundle_) throw Failure("its bundle was closed meanwhile");
        if (!arrival_ && !HasAssets()) return 0;
        if (!arrival_) arrival_.emplace(scene, *bundle_, name_, std::move(*text_));
        return arrival_->Advance();
    }
    void Finish() { arrival_->Finish(); }

private:
    // Returns whether the objects of the scene can be created now. Before that, another thread reads the assets, unless
    // the scene is wanted within this frame.
    bool HasAssets() {
        if (!text_) {
            text_ = bundle_->ReadFile(name_, "scene");
            assets_ = bundle_->ReadAhead(std::string(AsText(*text_)));
        }
        return !assets_ || assets_->isDone() || std::isinf(share());
    }

    Ref<Bundle> bundle_;
    std::string name_;
    std::optional<Bytes> text_;
    JobHandle assets_;
    std::optional<Arrival> arrival_;
};

Bundle* BundleWithScene(const std::string& name) {
    for (Bundle* bundle : Bundle::All())
        for (const Bundle::Entry& entry : bundle->entries())
            if (entry.kind == "scene" && entry.name == name) return bundle;
    return nullptr;
}

}  // namespace

void SceneFile::AddPart(Part part) {
    parts().insert_or_assign(part.member, part);
}

const SceneFile::Part* SceneFile::FindPart(std::string_view member) {
    auto part = parts().find(member);
    return part == parts().end() ? nullptr : &part->second;
}

void SceneFile::AddPreparation(const Type& type, Preparation begin) {
    preparations().insert_or_assign(&type, std::move(begin));
}

void SceneFile::ServeFromBundles() {
    static int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        Bundle* bundle = BundleWithScene(name);
        if (!bundle) return nullptr;
        const auto loader = std::make_shared<SceneLoader>(*bundle, name);
        Scenes::Builder builder = [loader] { loader->Finish(); };
        builder.prepare = [loader](Scene& scene) { return loader->Advance(scene); };
        return builder;
    });
    (void)source;
}

}  // namespace engine
