#pragma once

#include "engine/draw/Image.h"
#include "ui/themes/ThemedComponents.h"

#include <memory>
#include <vector>

namespace events {

/// Changes an event's look with the theme: another picture in the evening, or stars that are hidden by day.
///
///   <Image/><LookByTheme day="art/sky.svg" evening="art/sky-night.svg" onlyEvening="stars; moon"/>
class LookByTheme final : public ui::ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    // Pictures for the image beside this component; none: the image's own picture.
    std::shared_ptr<const engine::Sprite> _day, _evening;
    std::vector<engine::Ref<engine::Node>> _onlyByDay, _onlyEvening;
};

}  // namespace events
