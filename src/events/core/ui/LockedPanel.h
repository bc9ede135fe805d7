#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/input/Slider.h"
#include "engine/scene/Template.h"
#include "events/core/life/StartConditions.h"

namespace events {

/// The picture of a locked event behind a padlock, and how far the player is. A part of the event's popup.
class LockedPanel final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const engine::Template* picture, const Lock& lock);

private:
    engine::Ref<engine::Node> _picture;  // a plain plate if the event has no picture yet
    engine::Ref<engine::Slider> _bar;
    engine::Ref<core::LocalizedSdfTextField> _count;
};

}  // namespace events
