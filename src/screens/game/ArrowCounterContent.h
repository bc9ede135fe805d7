#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/layout/LayoutElement.h"
#include "engine/tween/Tween.h"
#include "ui/windows/AbstractWindowControllerWithContent.h"

namespace gameplay {
class GameController;
class GameSaveDataManager;
}  // namespace gameplay

namespace screens {

/// How many arrows are left. A new number makes it swell for a moment.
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
    GameWindowArrowCounterContentController(GameWindowArrowCounterContentView& view,
        gameplay::GameController& game,
        gameplay::GameSaveDataManager& save);

    void ShowLogic() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;

private:
    void UpdateCount(bool isAnimated);

    gameplay::GameController& _game;
    gameplay::GameSaveDataManager& _save;
    int _count = 0;
};

}  // namespace screens
