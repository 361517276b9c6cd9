// Connects the text components and lists of lower modules with the chat: passes on clicks on links and on free areas,
// evaluates picture options that depend on the player's level, and looks up the rules for each type of notice.
#pragma once

#include "client/ui/text/LinkImageHandlers.h"

namespace client {

class ChatGlobalHandlers : public LinkImageText::GlobalHandlers {
public:
    ChatGlobalHandlers();
    static void Install();

    void OnFieldClickEvent(const std::string& which, float x, float y, int prefabType, int channelID,
                           SceneObject* object) override;
    void OnHRefClickEvent(const std::string& which, float x, float y, const std::string& name, const std::string& val,
                          SceneObject* object) override;
    std::string GetColorAlias(const std::string& input) override;
};

}  // namespace client
