#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/input/Slider.h"
#include "engine/scene/Template.h"
#include "events/core/life/GradualLaunch.h"

namespace events {

/// In the popup of an event that is still locked: its picture behind a padlock, and how near it is.
class LockedPanel final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const engine::Template* picture, const Lock& lock);

private:
    engine::Ref<engine::Node> _picture;  // a plain plate, until the event has one
    engine::Ref<engine::Node> _row;  // of bar and count; where levels open it, the popup's text says how many
    engine::Ref<engine::Slider> _bar;
    engine::Ref<core::LocalizedSdfTextField> _count;
};

}  // namespace events
