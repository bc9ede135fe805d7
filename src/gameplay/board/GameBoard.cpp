#include "gameplay/board/GameBoard.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Targets.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/board/Aim.h"
#include "gameplay/board/GuideLines.h"
#include "ui/kit/Curves.h"
#include "ui/sound/PlaybackController.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <utility>

namespace gameplay {

using engine::Vec2;

namespace {

constexpr int TextureSize = 2048;
// The size of the solved board's picture for the win screen, as a share of the screen's longer side. The win
// screen shows the picture a little smaller, except while it lands there.
constexpr float WinPictureShare = 1.0f / 3;
constexpr engine::Vec2 OwnSpace{1000, 1000};  // far from everything that the screen's camera films

constexpr float AppearDelay = 0.3f;
constexpr float DotRadius = 0.08f;
constexpr float FarAway = 100;  // the length of a guide line in dots, which leads out of the field

engine::Color BoardColor(const engine::ColorKey& key) {
    return ui::Themes().GetColor(key).value_or(engine::Color::Clear());
}

// Remembers that a faulty level was reported: one report is enough.
struct ReportedLevel {
    bool IsReported = false;
};

}  // namespace

void GameBoard::Fields(engine::Visitor& visit) {
    VISIT(_deattachableContent,
        _arrowsRenderView,
        _circlesRenderView,
        _lineRendererView,
        _gestureHandler,
        _renderCamera,
        _rawImage,
        _cameraMoveController,
        _fadeTop,
        _fadeBottom);
}

void GameBoard::KeepPictureSquare() {
    if (auto* image = _rawImage.Get()) {
        const engine::Box board = engine::RectOf(GetNode()).Box();
        const float side = std::max(board.Width, board.Height);
        engine::RectOf(image->GetNode()).SetSize({side, side});
    }
}

void GameBoard::OnResized() {
    KeepPictureSquare();
    PlaceField();
}

void GameBoard::PlaceField() {
    if (!Rules()) return;
    // The faded strips at the board's ends can have any parent, so their places are converted to the board's
    // space.
    const auto edgeOf = [this](const engine::Rect& fade, Vec2 point) {
        return GetNode().ToLocal(fade.GetNode().ToWorld(point)).Y;
    };
    const engine::Box board = engine::RectOf(GetNode()).Box();
    float top = board.Max().Y, bottom = board.Min().Y;
    if (const auto* fade = _fadeTop.Get()) top = std::min(top, edgeOf(*fade, fade->Box().Min()));
    if (const auto* fade = _fadeBottom.Get()) bottom = std::max(bottom, edgeOf(*fade, fade->Box().Max()));
    _cameraMoveController->SetFieldLimits(
        {static_cast<float>(Rules()->Width()), static_cast<float>(Rules()->Height())},
        {board.X, bottom, board.Width, top - bottom});
}

// ---- Building the board

std::size_t GameBoard::DotNumber(GridIndex dot) const {
    return static_cast<std::size_t>(dot.Y * Rules()->Width() + dot.X);
}

Vec2 GameBoard::PositionOf(GridIndex dot) const {
    const auto width = static_cast<float>(Rules()->Width()), height = static_cast<float>(Rules()->Height());
    return {(1 - width) / 2 + static_cast<float>(dot.X), (height - 1) / 2 - static_cast<float>(dot.Y)};
}

engine::Box GameBoard::BoxAround(std::span<const GridIndex> dots) const {
    const auto [left, right] = std::ranges::minmax(dots, {}, &GridIndex::X);
    const auto [top, bottom] = std::ranges::minmax(dots, {}, &GridIndex::Y);
    return engine::Box::FromMinMax(PositionOf({left.X, bottom.Y}), PositionOf({right.X, top.Y}));
}

void GameBoard::InitializeWithLevelData(std::shared_ptr<LevelPlay> play) {
    _play = std::move(play);
    const auto texture = engine::RenderTexture::Make(TextureSize, TextureSize, {});
    _renderCamera->Target = texture;
    _renderCamera->SetEnabled(false);  // draws into the texture only for the win screen
    _rawImage->Live = *_renderCamera;
    _rawImage->Texture = texture;
    _rawImage->MarkDirty();
    engine::Node& content = *_deattachableContent;
    content.SetParent(nullptr);
    content.SetPosition(OwnSpace);
    content.Scale = {1, 1};

    PlaceDots();
    PlaceArrows(*_play->Level());
    _cameraMoveController->SetEnabled(false);  // until the level has appeared
    PlaceField();
    Paint();
    ui::Themes().OnColorsChanged.Add(*this, &GameBoard::Paint);
    PlayAppearAnimation(AppearDelay);
}

void GameBoard::PlaceDots() {
    std::vector<DotModel> dots;
    for (int y = 0; y < Rules()->Height(); ++y) {
        for (int x = 0; x < Rules()->Width(); ++x) dots.push_back({PositionOf({x, y}), DotRadius});
    }
    _circlesRenderView->SetDots(std::move(dots));
}

void GameBoard::PlaceArrows(const LevelData& level) {
    _arrows.clear();
    for (int i = 0; i < Rules()->ArrowCount(); ++i) {
        if (!Rules()->IsPlaced(i)) {
            _arrows.push_back(nullptr);
            ReportUnplaced(i);
            continue;
        }
        const auto& positions = level.Arrows[i].Positions;
        std::vector<Vec2> corners;
        for (std::size_t k = 0; k + 1 < positions.size(); k += 2) {
            corners.push_back(PositionOf({positions[k] - 1, positions[k + 1] - 1}));
        }
        const auto model = std::make_shared<ArrowModel>(i, std::move(corners));
        _arrowsRenderView->AddArrow(model);
        _arrows.push_back(std::make_unique<ArrowController>(model));
    }
}

void GameBoard::ReportUnplaced(int arrow) {
    if (std::exchange(engine::Singleton<ReportedLevel>().IsReported, true)) return;
    auto* outcome = core::ProjectContext::TryGetInstance<ILevelOutcome>();
    const auto game = outcome ? outcome->CurrentGame() : nullptr;
    ErrorAnalytics::SendHandledException("GameBoard",
        platform::HandledExceptionReason::invalid_value,
        game ? game->LevelId() : "",
        engine::Format("arrow {0} can't be placed on the field", arrow));
}

void GameBoard::PlayAppearAnimation(float delay) {
    engine::After(*this, delay, [this] {
        engine::Sequence appear(*this);
        if (!_renderCamera->Enabled()) appear.Append(_cameraMoveController->PlayAppear());
        for (int i = 0; i < Rules()->ArrowCount(); ++i) {
            if (!Rules()->IsPlaced(i)) continue;
            for (const GridIndex dot : Rules()->Dots(i)) _circlesRenderView->SetEnabled(DotNumber(dot), true);
            const ArrowState state = _play->State(i);
            if (state == ArrowState::Solved) continue;
            appear.Insert(
                0, Arrow(i)->PlayAppearAnimation(state).OnComplete([this, i] { ShowTurningDots(i, false); }));
        }
        appear.OnComplete([this] {
            AppearAnimationFinished.Raise();
            _cameraMoveController->SetEnabled(true);
        });
    }).Unscaled();
}

/// Shows or hides the dots under an arrow's corners. The corners are round, so a dot there would be seen
/// beside the arrow.
void GameBoard::ShowTurningDots(int arrow, bool areShown) {
    const auto dots = Rules()->Dots(arrow);
    for (std::size_t i = 1; i + 1 < dots.size(); ++i) {
        const bool isTurn = dots[i - 1].X != dots[i + 1].X && dots[i - 1].Y != dots[i + 1].Y;
        if (isTurn) _circlesRenderView->SetEnabled(DotNumber(dots[i]), areShown);
    }
}

// ---- Taps, bounces and hints

void GameBoard::Subscribe() {
    Unsubscribe();
    _gestureHandler->OnClick.Add(*this, &GameBoard::OnInputClick);
}

void GameBoard::Unsubscribe() {
    if (auto* gestures = _gestureHandler.Get()) gestures->OnClick.RemoveAll(*this);
}

void GameBoard::OnInputClick(Vec2 localPosition) {
    if (!Rules()) return;
    const float unit = 2 * _renderCamera->HalfHeight / engine::RectOf(_rawImage->GetNode()).Height();
    const Vec2 middle = engine::RectOf(GetNode()).Box().Center();
    const Vec2 point = (localPosition - middle) * unit + _renderCamera->GetNode().Position();
    const Vec2 first = PositionOf({0, 0});
    const float way = (localPosition - std::exchange(_lastTap, localPosition)).Length();
    const bool isSecondTap =
        way < DoubleTapDistance && engine::Clock().UnscaledTime - _lastReleaseTime < DoubleTapTime;
    const int meant = FindMeantArrow(
        *Rules(), {{point.X - first.X, first.Y - point.Y}, 1 / unit, isSecondTap ? _lastReleased : -1});
    if (meant >= 0 && Rules()->IsOnField(meant)) TryReleaseArrow(meant);
}

void GameBoard::TryReleaseArrow(int number) {
    ArrowController& arrow = *Arrow(number);
    const auto [blocker, isNewMistake] = _play->Tap(number);
    if (!blocker) {
        _lastReleased = number;
        _lastReleaseTime = engine::Clock().UnscaledTime;
        ShowTurningDots(number, true);
        ArrowMoveCorrect.Raise(number);
        arrow.LaunchArrow();
        SetGridEnabled(false);
        ui::Playback().PlaySound(ui::SoundType::arrow_click);
        return;
    }
    const ArrowState blockerState = _play->State(blocker->Arrow);
    if (blockerState != ArrowState::Mistake) Arrow(blocker->Arrow)->HighlightAsCollidedArrow(blockerState);
    if (isNewMistake && _lineRendererView->Count() > 0) PlaceAllGridLines(true);
    ui::Playback().PlaySound(ui::SoundType::arrow_wrong);
    ArrowMoveWrong.Raise(number, !isNewMistake);
    // The head stops when its tip touches the edge of the other arrow's line.
    const float way = (PositionOf(blocker->Dot) - PositionOf(Rules()->Dots(number).back())).Length();
    const ArrowRendererView& view = *_arrowsRenderView;
    arrow.PlayArrowCollision(std::max(0.0f, way - view.LineWidth() / 2 - view.HeadStandOut()))
        .OnComplete([this, number] { MistakeAnimationFinished.Raise(number); });
}

std::vector<int> GameBoard::GetReleasableArrows() const {
    return Rules() ? Rules()->Releasable() : std::vector<int>();
}

bool GameBoard::NoArrowsLeft() const {
    return Rules() && Rules()->IsEmpty();
}

bool GameBoard::ShowHint() {
    ui::Playback().PlaySound(ui::SoundType::hint);
    const std::vector<int> free = _play->Hints();
    if (free.empty()) return false;
    const int chosen = free[engine::Random().Int(0, static_cast<int>(free.size()))];
    _play->Hint(chosen);

    const auto dots = Rules()->Dots(chosen);
    _cameraMoveController->MoveTo(PositionOf(dots.back()), BoxAround(dots), [this, chosen] {
        // The arrow may have left while the camera moved.
        if (Rules()->IsOnField(chosen)) Arrow(chosen)->Paint(ArrowState::Hint);
    });
    return true;
}

// ---- Guide lines

void GameBoard::SetGridEnabled(bool isEnabled) {
    if (isEnabled) {
        ui::Playback().PlaySound(ui::SoundType::grid_toggle);
        PlaceAllGridLines(false);
    } else {
        _lineRendererView->Clear();
        GridDisabled.Raise();
    }
}

void GameBoard::PlaceAllGridLines(bool instantly) {
    const auto isMistake = [this](int arrow) { return _play->State(arrow) == ArrowState::Mistake; };
    const engine::Color plain = BoardColor("guide-line"_color),
                        mistake = BoardColor("guide-line-mistake"_color);
    std::vector<LineModel> lines;
    for (const GuideLine& line : GuideLines(*Rules(), isMistake)) {
        const GridIndex way = Rules()->HeadDirection(line.Arrow);
        const Vec2 from = PositionOf(Rules()->Dots(line.Arrow).back());
        const Vec2 to = from + Vec2{static_cast<float>(way.X), static_cast<float>(-way.Y)} * FarAway;
        lines.push_back({from, to, line.IsMistake ? mistake : plain});
    }
    _lineRendererView->SetLines(std::move(lines), _arrowsRenderView->LineWidth(), !instantly);
}

// ---- Colors

void GameBoard::Paint() {
    _circlesRenderView->Get<engine::MeshView>()->Tint = BoardColor("board-dot"_color);
    for (int i = 0; i < Rules()->ArrowCount(); ++i) {
        if (Rules()->IsPlaced(i)) Arrow(i)->Paint(_play->State(i));
    }
    if (_lineRendererView->Count() > 0) PlaceAllGridLines(true);
}

// ---- The end of a won level

engine::Sequence GameBoard::AnimateFinish() {
    for (int i = 0; i < Rules()->ArrowCount(); ++i) {
        if (!Rules()->IsOnField(i)) continue;
        ShowTurningDots(i, true);
        Arrow(i)->LaunchArrow();
    }
    SetGridEnabled(false);
    // One tween moves all dots, because large fields have tens of thousands.
    constexpr float swelling = 0.15f, shrinking = 0.3f;
    const auto startOf = [](const DotModel& dot) { return 0.03f * dot.Position.Length(); };
    float end = 0;
    for (const DotModel& dot : _circlesRenderView->Dots()) {
        if (dot.IsEnabled) end = std::max(end, startOf(dot) + swelling + shrinking);
    }
    engine::Sequence ripple(*this);
    ripple.Append(engine::Value(*this, 0.0f, end, end, [this, startOf, before = 0.0f](float now) mutable {
        const auto& dots = _circlesRenderView->Dots();
        for (std::size_t i = 0; i < dots.size(); ++i) {
            const float start = startOf(dots[i]);
            if (now < start || before > start + swelling + shrinking) continue;
            const float up = ui::DefaultCurve((now - start) / swelling);
            const float down = ui::DefaultCurve((now - start - swelling) / shrinking);
            _circlesRenderView->SetRadius(i, (1 + 0.5f * up) * (1 - down) * DotRadius);
        }
        before = now;
    }).Ease(engine::Ease::Linear));
    return ripple;
}

WinPicture GameBoard::ResetArrowsAndGetTexture() {
    for (int i = 0; i < Rules()->ArrowCount(); ++i) {
        if (Rules()->IsPlaced(i)) Arrow(i)->Restore();
    }
    float width = 1;
    if (!Rules()->Dots().empty()) {
        // The win screen's picture shows all arrows, with a little air around them.
        const float air = 2.5f * LineWidth();
        const engine::Box all = BoxAround(Rules()->Dots());
        const Vec2 size = all.Size() + Vec2{2 * air, 2 * air};
        const float rows = std::max({size.X, size.Y, 2 * _arrowsRenderView->MinWinPreviewSize()});
        _renderCamera->HalfHeight = rows / 2;
        _renderCamera->GetNode().SetPosition(all.Center());
        width = size.X / rows;
    }
    const Vec2 screen = engine::Device().Size();
    const int side = static_cast<int>(std::max(screen.X, screen.Y) * WinPictureShare);
    _renderCamera->Target = engine::RenderTexture::Make(side, side);
    _rawImage->SetTexture(_renderCamera->Target);
    _renderCamera->SetEnabled(true);
    return {_renderCamera->Target, engine::Guard(*this, [this] { PlayAppearAnimation(0); }), width};
}

// ---- Places on the field and on the screen

Vec2 GameBoard::GetLowestPartOnGrid() const {
    const Vec2 share = _renderCamera->ToViewport(_circlesRenderView->GetLowestPartOfMesh());
    const engine::Box box = engine::RectOf(_rawImage->GetNode()).Box();
    return _rawImage->GetNode().ToWorld({box.X + share.X * box.Width, box.Y + share.Y * box.Height});
}

Vec2 GameBoard::ScreenPointOf(GridIndex dot) const {
    const Vec2 world = _deattachableContent->ToWorld(PositionOf(dot));
    const Vec2 share = _renderCamera->ToViewport(world);
    const engine::Box box = engine::RectOf(_rawImage->GetNode()).Box();
    return engine::WorldToScreen(
        _rawImage->GetNode().ToWorld({box.X + share.X * box.Width, box.Y + share.Y * box.Height}));
}

}  // namespace gameplay
