#pragma once

#include "ui/kit/Countdown.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/kit/QuellBoosterButton.h"
#include "ui/kit/QuellSwitch.h"

#include <vector>

namespace gallery {

/// The page with parts for packages and other windows. It changes what they let code change.
class PartsGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;

private:
    engine::Ref<ui::QuellAnimatedButton> _lock, _sized;
    std::vector<engine::Ref<ui::QuellSwitch>> _switches;
    engine::Ref<ui::QuellBoosterButton> _lives;
    engine::Ref<ui::Countdown> _days;
    core::Deadline _end;
    int _size = 0;
};

}  // namespace gallery
