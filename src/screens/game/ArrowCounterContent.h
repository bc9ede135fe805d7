#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/layout/LayoutElement.h"
#include "engine/tween/Tween.h"
#include "ui/windows/AbstractWindowContent.h"

namespace screens {

/// Shows how many arrows are left. It grows for a moment when the number changes.
class GameWindowArrowCounterContentView final : public engine::Component {
public:
    using Needs = engine::With<engine::LayoutElement>;
    void Fields(engine::Visitor& visit);

    void SetCount(int count);
    void AnimateCountChange(int to);

private:
    void KeepWidth();

    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Tween _change;
};

class GameWindowArrowCounterContentController final
    : public ui::AbstractWindowContentController<GameWindowArrowCounterContentView> {
public:
    void ShowLogic() override { UpdateCount(false); }

private:
    void Follow() override;
    void UpdateCount(bool isAnimated);

    int _count = 0;
};

}  // namespace screens
