#pragma once

#include "engine/draw/Image.h"
#include "ui/themes/ThemedComponents.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace events {

/// Changes an event's look with the theme: another picture in the evening, or stars that are hidden by day.
///
///   <Image/><LookByTheme day="art/sky.svg" evening="art/sky-night.svg" onlyEvening="stars; moon"/>
///
/// Further themes of the game have pictures in `others`, or else the look of the event's `defaultTheme`, see
/// EventColors, or else that of the day.
class LookByTheme final : public ui::ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    // Pictures for the image beside this component; none: the image's own picture.
    std::shared_ptr<const engine::Sprite> _day, _evening;
    std::map<std::string, std::shared_ptr<const engine::Sprite>, std::less<>> _others;  // by the theme's name
    std::vector<engine::Ref<engine::Node>> _onlyByDay, _onlyEvening;
};

}  // namespace events
