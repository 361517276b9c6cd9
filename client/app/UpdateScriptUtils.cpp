/*
 * Finds the parts of the scripts' loading window by their child index and gives them to the
 * LoadingScript.
 */
#include "client/app/UpdateScriptUtils.h"

#include "client/app/LoadingScript.h"
#include "client/gui/windows/IUIManager.h"

namespace client {

template <class T>
static T* Part(const IUIWindow& window, int index) {
    // A missing child or component gives null.
    Transform* child = window.Child(index);
    return child ? child->GetComponent<T>() : nullptr;
}

void UpdateScriptUtils::BindUILoading(const IUIWindow& window) {
    LoadingScript* loading = GetComponent<LoadingScript>();
    if (!loading) return;
    // The indices 0, 1 and 5 must match the order of children in the window.
    loading->m_LoadingText = Part<AnyText>(window, 0);
    loading->m_LoadingProgress = Part<Slider>(window, 1);
    loading->m_ProgressValueText = Part<AnyText>(window, 5);
}

}  // namespace client
