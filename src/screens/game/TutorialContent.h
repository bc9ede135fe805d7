#pragma once

#include "gameplay/board/GameBoard.h"
#include "screens/game/CursorView.h"
#include "ui/kit/TooltipView.h"
#include "ui/windows/AbstractWindowContent.h"

#include <optional>
#include <vector>

namespace gameplay {
class GameProfileManager;
}
namespace services {
class GameAnalyticsController;
}

namespace screens {

/// Shows hands and a tooltip over the board.
class GameWindowTutorialContentView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    gameplay::GameBoard& Board() const { return *_gameBoard; }
    const std::vector<engine::Ref<engine::Button>>& Boosters() const { return _boosters; }

    void ShowTapLesson();
    void ShowZoomLesson(std::function<void()> onTooltipTap);
    void HideLesson();
    /// Shows the lesson again, because the board has moved.
    void ShowAgain();
    /// Hides the buttons and other parts around the board, for the first level.
    void HideOtherUi();

    void OnLate(float) override;

private:
    void Show(std::function<void()> lesson);
    engine::Vec2 BoardEnd() const;

    engine::Ref<gameplay::GameBoard> _gameBoard;
    engine::Ref<CursorView> _cursor, _leftHand, _rightHand;
    engine::Ref<ui::TooltipView> _tooltip;
    engine::Ref<engine::Rect> _zoomTipAnchor;  // the tooltip about zooming stands on it
    std::vector<engine::Ref<engine::Button>> _boosters;
    std::vector<engine::Ref<engine::Node>> _disabledUi;

    std::function<void()> _lesson;  // shows the present lesson; empty if there is none
    engine::Vec2 _boardEnd;         // where the board ended when the lesson was shown
};

/// Teaches to tap in the first main level, and to zoom in the sixth.
class GameWindowTutorialContentController final
    : public ui::AbstractWindowContentController<GameWindowTutorialContentView> {
public:
    /// Whether everything around the board is hidden: the player can't leave the first level.
    bool IsUiBlocked() const { return _lesson == Lesson::Tap; }

    void OnInit(const std::any&) override;
    void ShowLogic() override;
    void OnUnsubscribe() override;
    void OnOrientationChanged() override;

private:
    enum class Lesson { None, Tap, Zoom };

    void Follow() override;
    void StartTapLesson();
    void CompleteTapLesson();
    void StartZoomLesson();
    void CompleteZoomLesson();
    void EndLesson();

    gameplay::GameProfileManager* _profile = nullptr;
    services::GameAnalyticsController* _analytics = nullptr;
    Lesson _lesson = Lesson::None;
    std::optional<engine::Tracked> _pupil;  // owns the handlers that end the lesson
};

}  // namespace screens
