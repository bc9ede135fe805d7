#pragma once

#include "engine/scene/Node.h"

#include <any>

namespace ui {

/// The content of a pane that a window shows beside or over its own: awards, settings. The window makes it,
/// calls OnInit once and drives it from then on.
class AbstractWindowContent : public engine::Component {
public:
    virtual void OnInit(const std::any&) {}  // what the pane's owner has for it
    virtual void ShowLogic() { GetNode().SetActive(true); }
    virtual void HideLogic() { GetNode().SetActive(false); }
    virtual void OnSubscribe() {}  // it stands and takes input
    virtual void OnUnsubscribe() {}
    virtual void OnOrientationChanged() {}
    virtual void OnUnload() {}  // before it is destroyed
};

}  // namespace ui
