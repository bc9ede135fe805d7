#include "screens/game/TutorialContent.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "services/Constants.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/modes/IGameModeController.h"

#include <utility>

namespace screens {

namespace {

// How long after the start of a lesson its hand and its tooltip appear, in seconds.
constexpr float CursorDelayFirst = 0.6f;
constexpr float TooltipDelayFirst = 0.4f;
constexpr float CursorDelaySecond = 0.9f;
constexpr float TooltipDelaySecond = 0.2f;

constexpr float MostShift = 4;  // units; when the board has moved further, a lesson begins again

// The numbers of the lessons in analytics.
constexpr int TapStage = 1;
constexpr int GoOnStage = 2;
constexpr int ZoomStage = 3;

}  // namespace

void GameWindowTutorialContentView::Fields(engine::Visitor& visit) {
    VISIT(_gameBoard, _cursor, _leftHand, _rightHand, _tooltip, _zoomTipAnchor, _boosters);
    VISIT(_disabledUi);
}

void GameWindowTutorialContentView::ShowTapLesson() {
    Show([this] {
        _cursor->AnimateTap(CursorDelayFirst);
        _tooltip->SetText("game_screen_tip_remove"_text);
        _tooltip->Show(
            _gameBoard->GetLowestPartOnGrid(), {.Delay = TooltipDelayFirst, .ShowTip = true, .OnTap = {}});
    });
}

void GameWindowTutorialContentView::ShowZoomLesson(std::function<void()> onTooltipTap) {
    Show([this, onTooltipTap = std::move(onTooltipTap)] {
        _leftHand->ShowZoomAnimation(CursorDelaySecond);
        _rightHand->ShowZoomAnimation(CursorDelaySecond);
        _tooltip->SetText("game_screen_tip_zoom"_text);
        const float height = engine::RectOf(_tooltip->GetNode()).Height();
        const engine::Vec2 top = _zoomTipAnchor->GetNode().ToWorld({0, height});
        _tooltip->Show(top, {.Delay = TooltipDelaySecond, .OnTap = onTooltipTap});
    });
}

void GameWindowTutorialContentView::Show(std::function<void()> lesson) {
    _lesson = std::move(lesson);
    _boardEnd = BoardEnd();
    _lesson();
}

engine::Vec2 GameWindowTutorialContentView::BoardEnd() const {
    return GetNode().ToLocal(_gameBoard->GetLowestPartOnGrid());
}

void GameWindowTutorialContentView::ShowAgain() {
    if (_lesson) Show(std::move(_lesson));
}

void GameWindowTutorialContentView::OnLate(float) {
    // The words would cover a board that was dragged.
    if (_lesson && (BoardEnd() - _boardEnd).Length() > MostShift) ShowAgain();
}

void GameWindowTutorialContentView::HideLesson() {
    if (!std::exchange(_lesson, {})) return;
    for (CursorView* hand : {_cursor.Get(), _leftHand.Get(), _rightHand.Get()}) {
        if (hand->GetNode().Active()) hand->Hide();
    }
    _tooltip->Hide();
}

void GameWindowTutorialContentView::HideOtherUi() {
    for (const auto& node : _disabledUi) node->SetActive(false);
}

// ---- When there is a lesson, and when it is over

void GameWindowTutorialContentController::OnInit(const std::any&) {
    namespace Levels = services::Constants::Tutorial;
    _profile = core::ProjectContext::GetInstance<gameplay::GameProfileManager>();
    _analytics = core::ProjectContext::GetInstance<services::GameAnalyticsController>();
    const auto mode = services::Modes().ActualGameMode();
    if (mode != gameplay::GameMode::Default) return;
    const auto completed = static_cast<int>(_profile->GetLevelsCompleted(mode));
    const bool isNewGame =
        !core::ProjectContext::GetInstance<gameplay::GameSaveDataManager>()->HasSavedGame();
    if (completed == Levels::FirstTutorialLevelIndex && isNewGame) _lesson = Lesson::Tap;
    if (completed == Levels::SecondTutorialLevelIndex) _lesson = Lesson::Zoom;
    // Players who have won more levels need no lesson.
    if (completed > Levels::SecondTutorialLevelIndex) _profile->SetIsZoomTutorialCompleted(true);
}

void GameWindowTutorialContentController::ShowLogic() {
    if (IsUiBlocked()) View().HideOtherUi();
}

void GameWindowTutorialContentController::Follow() {
    if (_lesson == Lesson::Tap) StartTapLesson();
    if (_lesson == Lesson::Zoom && !_profile->IsZoomTutorialCompleted()) StartZoomLesson();
}

void GameWindowTutorialContentController::OnUnsubscribe() {
    AbstractWindowContentController::OnUnsubscribe();
    // The pupil stays: a tap on the hint button may open a popup before it ends the lesson.
    View().HideLesson();
}

void GameWindowTutorialContentController::OnOrientationChanged() {
    // The lesson is shown again after this frame's layout, which gives the board its new place.
    core::DelayFrames(*this, [this] { View().ShowAgain(); });
}

void GameWindowTutorialContentController::StartTapLesson() {
    _pupil.emplace();
    View().Board().ArrowMoveCorrect.Add(*_pupil, [this](int) { CompleteTapLesson(); });
    _profile->LevelsCompletedCountChanged.Add(OnTop(), [this](std::uint32_t total) {
        if (total != 1) return;
        _analytics->SendTutorialAction(GoOnStage);
        _analytics->SendTutorialFinish();
    });
    View().ShowTapLesson();
    _analytics->SendTutorialDisplay(TapStage);
}

void GameWindowTutorialContentController::CompleteTapLesson() {
    _analytics->SendTutorialAction(TapStage);
    _analytics->SendTutorialDisplay(GoOnStage);
    EndLesson();
}

void GameWindowTutorialContentController::StartZoomLesson() {
    const auto complete = [this](auto...) { CompleteZoomLesson(); };
    auto& gestures = *View().Board().Get<gameplay::GestureHandler>();
    _pupil.emplace();
    gestures.OnZoom.Add(*_pupil, complete);
    gestures.OnDragDelta.Add(*_pupil, complete);
    gestures.OnClick.Add(*_pupil, complete);
    for (const auto& booster : View().Boosters()) booster->OnClick.Add(*_pupil, complete);
    View().ShowZoomLesson(engine::Guard(*this, complete));
    _analytics->SendTutorialDisplay(ZoomStage);
}

void GameWindowTutorialContentController::CompleteZoomLesson() {
    _profile->SetIsZoomTutorialCompleted(true);
    _analytics->SendTutorialAction(ZoomStage);
    EndLesson();
}

void GameWindowTutorialContentController::EndLesson() {
    _pupil.reset();
    View().HideLesson();
}

}  // namespace screens
