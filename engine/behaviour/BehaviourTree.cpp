#include "engine/behaviour/BehaviourTree.h"

#include "engine/content/AssetKinds.h"
#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"

namespace engine {

void ExternalBehaviour::Initialise() {
    if (initialised_) return;
    JsonReader in(text_, name());
    in.BeginObject();
    while (in.NextMember()) in.Skip();
    in.End();
    initialised_ = true;
}

void AddBehaviourKinds() {
    Register<ExternalBehaviour>("engine.ExternalBehaviour");
    Register<BehaviourTree>("engine.BehaviourTree").Saved("externalBehaviour_");
    AssetKinds::Add<ExternalBehaviour>(
        "behaviour", [](AssetFile& file) { return MakeAsset<ExternalBehaviour>(file.name, std::string(file.text())); });
}

}  // namespace engine
