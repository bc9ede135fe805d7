#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/input/Slider.h"
#include "engine/scene/Template.h"

namespace events {

/// In the popup of an event that is still locked: its picture behind a padlock, and how near it is.
class LockedPanel final : public engine::Component {
public:
    static void Fields(LockedPanel& self, engine::Visitor& visit);

    void Show(const engine::Template* picture, int met, int needed);

private:
    engine::Ref<engine::Node> _picture;  // a plain plate, until the event has one
    engine::Ref<engine::Slider> _bar;
    engine::Ref<core::LocalizedSdfTextField> _count;
};

}  // namespace events
