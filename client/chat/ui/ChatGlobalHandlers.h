// Connects the texts and lists of lower modules with the chat: clicks on links and on free areas, pictures for players
// of a minimum level, and the rules for types of notices.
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
