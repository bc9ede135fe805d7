#include "screens/game/GameWindowView.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/Clone.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "screens/game/AppearingContent.h"
#include "ui/kit/Curves.h"
#include "ui/themes/ThemedComponents.h"
#include "ui/windows/WindowFadeAnimation.h"

#include <utility>

namespace screens {

namespace {

// The times of the window's animations, in seconds.
constexpr float ShowFade = 0.3f;
constexpr float HideFade = 0.5f;
constexpr float WinDelay = 0.7f;  // time for the last arrow to leave the board
// The sheet's share of a fade's time. A slower sheet would become dark for a moment in the evening.
constexpr float SheetShare = 0.2f;
constexpr float ErrorFade = 0.15f;
constexpr float UntilNextScreen = 0.2f;

constexpr int AboveFade = 10;

}  // namespace

void GameWindowView::Fields(engine::Visitor& visit) {
    AbstractWindowView::Fields(visit);
    VISIT(_title, _difficulty, _navBar, _board, _errorEffect, _screenFade, _wonSheet);
}

void GameWindowView::Init() {
    AbstractWindowView::Init();
    _board->AppearAnimationFinished.Add(*this, &GameWindowView::AppearContent);
    _board->ArrowMoveWrong.Add(*this, [this](int, bool wasMistake) {
        if (!wasMistake) FlashError();
    });
}

// After a win the board's sheet becomes bright, while the rest of the window fades away.
void GameWindowView::PrepareWinAnimation() {
    _playWinAnimation = true;
    _wonSheet->GetNode().SetActive(true);
    engine::Fade(*_wonSheet, 1, HideFade * SheetShare).From(0).Delay(WinDelay);
}

// Leaves the board's sheet on the screen for a moment after the window is hidden. The win screen turns this
// sheet into its card. On any other screen it is hardly seen.
void GameWindowView::LeaveSheet() {
    if (!_playWinAnimation) return;
    engine::Node& sheet = _wonSheet->GetNode();
    engine::Rect& rect = engine::RectOf(sheet);
    const engine::Vec2 size = rect.Box().Size();
    rect.Anchors = {{0.5f, 0.5f}, {0.5f, 0.5f}};
    rect.SizeDelta = size;
    sheet.SetParent(GetNode().Parent(), engine::Keep::World);
    _leftSheet = rect;
    engine::After(*_wonSheet, UntilNextScreen, [&sheet] { engine::Destroy(sheet); });
}

// The next screen may come a frame later. Until then the fade stays, or what lies behind all windows would
// flash.
void GameWindowView::LeaveFade() {
    engine::Node& fade = engine::Clone(_screenFade->GetNode(), GetNode().Parent());
    engine::After(*fade.Get<engine::Graphic>(), UntilNextScreen, [&fade] { engine::Destroy(fade); });
}

void GameWindowView::SetHeader(const std::string& title, const engine::TextKey& difficultyKey) {
    _title->SetText(title);
    _difficulty->SetKey(difficultyKey);
}

void GameWindowView::FlashError() {
    engine::Kill(_errorFlash);
    _errorEffect->GetNode().SetActive(true);
    _errorFlash = engine::Fade(*_errorEffect, 1, ErrorFade)
                      .From(0)
                      .Ease(ui::DefaultCurve)
                      .Loops(2, engine::Loop::Yoyo)
                      .OnComplete([this] { _errorEffect->GetNode().SetActive(false); });
}

// ---- Showing and hiding the window

engine::Tween GameWindowView::FadeScreen(float from, float to, float seconds) {
    _screenFade->GetNode().SetActive(true);
    return engine::Fade(*_screenFade, to, seconds).From(from).Ease(ui::DefaultCurve);
}

void GameWindowView::SinkInto(std::shared_ptr<const core::FeatureContent> next) {
    _screenFade->GetNode().GetOrAdd<core::FeatureScope>().Use(std::move(next));
    _screenFade->Get<ui::ThemedColor>()->SetColorKey("quellkit_winscreen_overlay_top"_color);
}

void GameWindowView::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    showLogic();
    _screenFade->Get<ui::ThemedColor>()->SetColorKey("quellkit_common_screen_fade"_color);
    for (auto* content : GetNode().AllBelow<IGameWindowContentShow>()) content->Prepare();
    FadeScreen(1, 0, ShowFade).OnComplete([this] { _screenFade->GetNode().SetActive(false); });
    _onAppeared = std::move(onComplete);
    if (_hasBoardAppeared) AppearContent();
}

void GameWindowView::AppearContent() {
    _hasBoardAppeared = true;
    if (!_onAppeared) return;  // called again when the arrows appear for the win screen
    engine::Sequence appear(*this);
    for (auto* content : GetNode().AllBelow<IGameWindowContentShow>()) appear.Join(content->AnimateAppear());
    appear.OnComplete(std::exchange(_onAppeared, {}));
}

void GameWindowView::PlayHide(ui::Callback hideLogic, ui::Callback onComplete) {
    const auto leave = [this, hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
        LeaveFade();
        LeaveSheet();
        ui::LeaveIn(*_screenFade);
        hideLogic();
        onComplete();
    };
    if (!_playWinAnimation) {
        FadeScreen(0, 1, HideFade).OnComplete(leave);
        return;
    }
    engine::Canvas& aboveFade = _board->GetNode().GetOrAdd<engine::Canvas>();
    engine::Sequence(*this)
        .Wait(WinDelay)
        .Call([&aboveFade] { aboveFade.Order = AboveFade; })
        .Append(FadeScreen(0, 1, HideFade))
        .Join(_board->AnimateFinish())
        .OnComplete(leave);
}

}  // namespace screens
