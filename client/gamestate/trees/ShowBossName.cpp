#include "client/gamestate/trees/ShowBossName.h"

#include "client/entity/creature/Creature.h"
#include "client/tables/Language.h"
#include "engine/animation/Animator.h"
#include "engine/core/Time.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"

namespace client {

void ShowBossName::Begin() {
    mTime = 0;
    isShown_ = false;
    mStatus = TaskStatus::Running;
    m_Loader.LoadAssetAsGameObject(mWindowABName, "", {this, &ShowBossName::OnLoaded},
                                   {.priority = eABLoadPriority::eBelowNormal, .syncLoad = true});
}
void ShowBossName::OnLoaded(Template* window) {
    mWindowPrefab = window;
    if (!window) mStatus = TaskStatus::Failure;
}

TaskStatus ShowBossName::Tick() {
    if (mStatus != TaskStatus::Running) return mStatus;
    mTime += Time::delta();
    if (isShown_ && mTime >= mDelayClose) {
        auto* animator = mWindow ? mWindow->GetComponent<Animator>() : nullptr;
        if (animator) animator->SetInteger("nStateID", 1);
        mStatus = TaskStatus::Success;
    } else if (!isShown_ && mWindowPrefab && mTime >= mDelayShow) {
        isShown_ = true;
        Show();
    }
    return mStatus;
}

void ShowBossName::Show() {
    IUIWindow* window = IUIManager::current->CreateWindow(*mWindowPrefab, -1, m_Loader.assetRef());
    const auto* component = dynamic_cast<const Component*>(window);
    if (component) mWindow = &component->sceneObject();
    if (component)
        FillName(*window);
    else
        mStatus = TaskStatus::Failure;
}

std::string ShowBossName::Name() const {
    auto* object = mCreatureGO.As<SceneObject*>();
    const auto* boss = object ? object->GetComponent<Creature>() : nullptr;
    return boss && boss->EntityAttr() ? boss->EntityAttr()->name() : Language::Get("s_tip_weishezhi").value_or("");
}

void ShowBossName::FillName(IUIWindow& window) {
    auto write = [&](int child, const std::string& text) {
        Transform* place = window.Child(child);
        if (auto* shown = place ? place->sceneObject().GetComponent<Text>() : nullptr) shown->SetText(text);
    };
    auto show = [&](int child, bool flag) {
        if (Transform* place = window.Child(child)) place->sceneObject().SetActive(flag);
    };
    const bool hasPicture = !mPackAbName.empty() && !mSpriteName.empty();
    show(0, hasPicture);
    show(1, !hasPicture);
    write(1, Name());
    write(2, mBossType.empty() ? "" : Language::Get(mBossType).value_or(""));
    auto* image = window.Child(0) ? window.Child(0)->sceneObject().GetComponent<UIImage>() : nullptr;
    if (hasPicture && image)
        picture_.LoadAsset(mPackAbName, mSpriteName, [shown = Ref<UIImage>(image)](Sprite* sprite) {
            if (shown) shown->SetSprite(sprite);
        });
}

void ShowBossName::TreeEnd() {
    if (mWindow) DestroyImmediate(*mWindow);
    mWindow = nullptr;
    picture_.Clear();
    m_Loader.Clear();
}

}  // namespace client
