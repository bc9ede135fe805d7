#include "screens/game/TutorialContent.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "services/Constants.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/modes/IGameModeController.h"

#include <algorithm>
#include <utility>

namespace screens {

namespace {

// Seconds.
constexpr float CursorDelayFirst = 0.6f;
constexpr float TooltipDelayFirst = 0.4f;
constexpr float CursorDelaySecond = 0.9f;
constexpr float TooltipDelaySecond = 0.2f;
constexpr float PauseForPlay = 5;  // without a tap, until the hands come back

// Units.
constexpr float TooltipAirs[] = {24, 6};  // above it, where the board fades: rather more, if there is room
constexpr engine::Vec2 DragAside{-100, 0};
constexpr engine::Vec2 DragUp{0, 100};

// The lessons as the event log counts them.
constexpr int TapStage = 1;
constexpr int GoOnStage = 2;
constexpr int ZoomStage = 3;

}  // namespace

void GameWindowTutorialContentView::Fields(engine::Visitor& visit) {
    VISIT(_gameBoard, _cursor, _leftHand, _rightHand, _tooltip, _zoomTipAnchor, _fadeBottom, _disabledUi);
}

void GameWindowTutorialContentView::ShowTapLesson() {
    Show([this] {
        _cursor->AnimateTap(CursorDelayFirst);
        _tooltip->SetText("game_screen_tip_remove");
        _tooltip->Show(
            _gameBoard->GetLowestPartOnGrid(), {.Delay = TooltipDelayFirst, .ShowTip = true, .OnTap = {}});
    });
}

void GameWindowTutorialContentView::ShowZoomLesson(std::function<void()> onTooltipTap) {
    if (_fadeHeight == 0) _fadeHeight = _fadeBottom->Height();
    Show([this, onTooltipTap = std::move(onTooltipTap)] {
        const gameplay::BoardPlacement& board =
            _gameBoard->Get<gameplay::CameraMoveController>()->Placement();
        SetFadeHeight(_fadeHeight);
        const bool isWhole = board.StandsWhole();
        _tooltip->SetText(isWhole ? "game_screen_tip_zoom" : "game_screen_tip_drag");
        const float height = engine::RectOf(_tooltip->GetNode()).Height();
        const bool hasRoom = std::ranges::any_of(TooltipAirs, [&](float air) {
            SetFadeHeight(_fadeHeight + height + air);
            return !isWhole || board.StandsWhole();
        });
        if (hasRoom) {
            _tooltip->Show(_zoomTipAnchor->GetNode().ToWorld({0, height}),
                {.Delay = TooltipDelaySecond, .OnTap = onTooltipTap});
        } else {  // words would cover arrows: the hands alone must do
            SetFadeHeight(_fadeHeight);
            _tooltip->GetNode().SetActive(false);
        }
        ShowHands(CursorDelaySecond);
    });
}

bool GameWindowTutorialContentView::IsAboutDragging() const {
    return !_gameBoard->Get<gameplay::CameraMoveController>()->Placement().StandsWhole();
}

void GameWindowTutorialContentView::LetPlay() {
    if (_lesson) ShowHands(PauseForPlay);
}

void GameWindowTutorialContentView::ShowHands(float delay) {
    const auto& board = _gameBoard->Get<gameplay::CameraMoveController>()->Placement();
    if (board.StandsWhole()) {
        _leftHand->ShowZoomAnimation(delay);
        _rightHand->ShowZoomAnimation(delay);
    } else {
        const bool goesOnAside = board.Reach(board.FirstDistance()).X > 0;
        _rightHand->ShowDragAnimation(delay, goesOnAside ? DragAside : DragUp);
    }
}

void GameWindowTutorialContentView::SetFadeHeight(float height) {
    _fadeBottom->SetHeight(height);
    _gameBoard->PlaceField();
}

void GameWindowTutorialContentView::Show(std::function<void()> lesson) {
    _lesson = std::move(lesson);
    _lesson();
}

void GameWindowTutorialContentView::ShowAgain() {
    if (_lesson) _lesson();
}

void GameWindowTutorialContentView::HideLesson() {
    if (!std::exchange(_lesson, {})) return;
    for (CursorView* hand : {_cursor.Get(), _leftHand.Get(), _rightHand.Get()}) {
        if (hand->GetNode().Active()) hand->Hide();
    }
    if (_tooltip->GetNode().Active()) _tooltip->Hide();
    // The tooltip's room stays bare until the level is over: the next tap may already be on its way, and the
    // arrow that it means must not move.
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
    if (completed >= Levels::SecondTutorialLevelIndex) _lesson = Lesson::Zoom;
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
    EndLesson();
}

void GameWindowTutorialContentController::OnOrientationChanged() {
    // The board has its new place after this frame's layout.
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
    const auto complete = [this] { CompleteZoomLesson(); };
    auto& gestures = *View().Board().Get<gameplay::GestureHandler>();
    _pupil.emplace();
    gestures.OnZoom.Add(*_pupil, [complete](float, engine::Vec2) { complete(); });
    gestures.OnDragDelta.Add(*_pupil, [this, complete](engine::Vec2) {
        if (View().IsAboutDragging()) complete();
    });
    gestures.OnClick.Add(*_pupil, [this](engine::Vec2) { View().LetPlay(); });
    View().ShowZoomLesson(engine::Guard(*this, complete));
    _analytics->SendTutorialDisplay(ZoomStage);
}

void GameWindowTutorialContentController::CompleteZoomLesson() {
    if (_profile->IsZoomTutorialCompleted()) return;
    _profile->SetIsZoomTutorialCompleted(true);
    _analytics->SendTutorialAction(ZoomStage);
    EndLesson();
}

void GameWindowTutorialContentController::EndLesson() {
    _pupil.reset();
    View().HideLesson();
}

}  // namespace screens
