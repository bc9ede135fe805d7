#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"

#include <vector>

namespace engine {
InCamelCase Names(ButtonState);  // for templates
}

namespace ui {

/// A graphic, and its theme color in one state of a button.
struct ThemedColorData {
    void Fields(engine::Visitor& visit);

    engine::Ref<engine::Graphic> Graphic;
    engine::ColorKey ColorKey;
    bool UseAlpha = true;  // false: the alpha of the state instead of the color's own
};

struct ThemedButtonStateData {
    void Fields(engine::Visitor& visit);

    engine::ButtonState State = engine::ButtonState::Normal;
    float Alpha = 1;
    std::vector<ThemedColorData> StateElements;
};

/// A button of any number of graphics, each with a theme color of its own for each state. For an example, see
/// the template gallery/composed_button.
class CommonEventsThemedStatesButton final : public engine::Button, public core::IFollowsFeatureScope {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void OnDisable() override;
    void OnFeatureScope() override { Paint(true); }
    void OnState(engine::ButtonState state, bool isInstant) override;

private:
    const ThemedButtonStateData& Data() const;
    void Paint(bool isInstant);

    bool _changeStateWithAnimation = false;
    float _animationDuration = 0.3f;
    ThemedButtonStateData _normalStateData;                    // also for states that aren't listed
    std::vector<ThemedButtonStateData> _statesData;            // for the other states
    engine::ButtonState _state = engine::ButtonState::Normal;  // the state that the button shows now
    engine::Tween _fade;
};

}  // namespace ui
