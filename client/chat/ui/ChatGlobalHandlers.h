// How the texts and lists below the chat reach it: clicks on links and free fields, pictures that only higher levels
// see, what a notice's kind allows.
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
