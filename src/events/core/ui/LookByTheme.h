#pragma once

#include "engine/draw/Image.h"
#include "ui/themes/ThemedComponents.h"

#include <memory>
#include <vector>

namespace events {

/// An event may look otherwise in the evening: another picture, or stars that nobody sees by day.
///
///   <Image/><LookByTheme day="art/sky.svg" evening="art/sky-night.svg" onlyEvening="stars; moon"/>
class LookByTheme final : public ui::ThemedComponent {
public:
    void Fields(engine::Visitor& visit);

protected:
    bool OnApply() override;

private:
    std::shared_ptr<const engine::Sprite> _day, _evening;  // for the image beside it; none: its own
    std::vector<engine::Ref<engine::Node>> _onlyByDay, _onlyEvening;
};

}  // namespace events
