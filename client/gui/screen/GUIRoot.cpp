/*
 * Lets scripts replace the login picture, and gives developers a search for empty sprites and a
 * lookup of texts by key.
 */
#include "client/gui/screen/GUIRoot.h"

#include "client/common/VideoSettingFromLua.h"
#include "client/tables/Language.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Text.h"

namespace client {

// Requests the picture at each activation, since the loader forgets requests while it is inactive.
void LoginBGImage::OnEnable() {
    const std::string file = VideoSettingFromLua::Get("needPlaySourcePath");
    // A path that is empty or blank keeps the template's picture.
    if (!skinLoader || Trim(file).empty()) return;
    skinLoader->LoadTexture(skinLoader->preloadPathType, file, skinLoader->m_DownloadURL, skinLoader->m_DownloadVersion,
                            int8_t(skinLoader->m_DownloadPriority));
}

void GUIRoot::FindEmptySprite() {
    // An image without a sprite does not count. One side below 1 is enough, so 0 x 20 is empty.
    const auto isEmpty = [](const Sprite* sprite) {
        return sprite && (sprite->rect().width < 1 || sprite->rect().height < 1);
    };
    m_ImageWithEmptySprites.clear();
    for (UIImage* image : sceneObject().GetComponentsInChildren<UIImage>(true))
        if (isEmpty(image->sprite()) || isEmpty(image->activeSprite())) m_ImageWithEmptySprites.push_back(image);
}
void GUIRoot::GetLange(const std::string& key) {
    // A key without a text is logged with nothing after the equals sign.
    LogError("获取语言,{}={}", key, Language::Get(key).value_or(""));
}

}  // namespace client
