// Loads the assets that a visible piece of an actor (AttachmentSlot) needs to show another table row: only those that
// differ from the current row. They are all requested at once and applied together, in this order: model, skin,
// materials, animator controller, face, effects, extras.
#pragma once

#include "client/actor/slots/AttachmentSlotAssetLoader.h"

namespace client {

class AttachmentSlotAssetLoaderRecipe {
public:
    // Starts loading. Effects and extras of the old row end immediately; everything else stays until the new assets are
    // applied. `old` may be null.
    AttachmentSlotAssetLoaderRecipe(const IAttachment* old, const IAttachment& row, AttachmentSlot& slot);

    bool isEmpty() const;  // true: nothing has to change
    bool isDone() const;
    // Applies the loaded assets to the slot. Returns true if the model has changed.
    bool Finish(AttachmentSlot& slot);

private:
    void TakeOffOld(const IAttachment& old, AttachmentSlot& slot) const;

    const IAttachment& m_Row;
    std::string m_Face;
    std::vector<std::unique_ptr<AttachmentSlotAssetLoader>> m_LoaderList;
    bool m_NeedToLoadModel = false;
    // Which of the slot's present assets are removed because the new table row has no such asset.
    bool m_DropModel = false, m_DropSkin = false, m_DropMaterial = false, m_DropAnimator = false, m_DropFace = false;
};

}  // namespace client
