// What a slot has to load to show another row: only what differs from the present one. Everything is asked for at once
// and shown together, in a fixed order: model, skin, materials, controller, effects, face, extras.
#pragma once

#include "client/actor/slots/AttachmentSlotAssetLoader.h"

namespace client {

class AttachmentSlotAssetLoaderRecipe {
public:
    // Begins to load. Effects and extras of the old row end now, the rest stays until the new one is there. `old` may
    // be none.
    AttachmentSlotAssetLoaderRecipe(const IAttachment* old, const IAttachment& row, AttachmentSlot& slot);

    bool isEmpty() const;  // the row looks just like the old one
    bool isDone() const;
    // Gives the slot what came; tells whether it has another model now.
    bool Finish(AttachmentSlot& slot);

private:
    void TakeOffOld(const IAttachment& old, AttachmentSlot& slot) const;

    const IAttachment& m_Row;
    std::string m_Face;
    std::vector<std::unique_ptr<AttachmentSlotAssetLoader>> m_LoaderList;
    bool m_NeedToLoadModel = false;
    // What the old row brought and this one does without.
    bool m_DropModel = false, m_DropSkin = false, m_DropMaterial = false, m_DropAnimator = false, m_DropFace = false;
};

}  // namespace client
