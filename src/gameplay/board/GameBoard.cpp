#include "gameplay/board/GameBoard.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/base/Services.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Targets.h"
#include "gameplay/ErrorAnalytics.h"
#include "gameplay/board/GuideLines.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace gameplay {

using engine::Vec2;

namespace {

constexpr int textureSize = 2048;
constexpr engine::Vec3 ownSpace{1000, 1000, 1000};  // far from what the screen's camera sees

constexpr float appearDelay = 0.1f;
constexpr float dotRadius = 0.08f;
constexpr float fingerReach = 22;      // units on the screen; further than to the next dot of a large field
constexpr double doubleTapTime = 0.3;  // seconds
constexpr float farAway = 100;         // outside every field
constexpr engine::Color lineColor{0.86f, 0.88f, 0.94f, 1};
constexpr engine::Color mistakeLineColor{1, 0.69f, 0.67f, 1};

// One faulty level is enough to know of.
struct ReportedLevel {
    bool IsReported = false;
};

}  // namespace

void GameBoard::Fields(GameBoard& self, engine::Visitor& visit) {
    visit("deattachableContent", self._deattachableContent);
    visit("arrowsRenderView", self._arrowsRenderView);
    visit("circlesRenderView", self._circlesRenderView);
    visit("lineRendererView", self._lineRendererView);
    visit("gestureHandler", self._gestureHandler);
    visit("renderCamera", self._renderCamera);
    visit("rawImage", self._rawImage);
    visit("cameraMoveController", self._cameraMoveController);
    visit("fadeTop", self._fadeTop);
    visit("fadeBottom", self._fadeBottom);
}

void GameBoard::Play(BoardSound sound) const {
    if (auto* effects = core::ProjectContext::TryGetInstance<IBoardEffects>()) effects->Play(sound);
}

void GameBoard::KeepPictureSquare() {
    if (auto* image = _rawImage.Get()) {
        const float height = engine::RectOf(GetNode()).Height();
        engine::RectOf(image->GetNode()).SetSize({height, height});
    }
}

void GameBoard::OnResized() {
    KeepPictureSquare();
    PlaceField();
}

void GameBoard::PlaceField() {
    if (!_rules || !_cameraMoveController->Enabled()) return;
    // The fades may lie anywhere above the board.
    const auto edgeOf = [this](const engine::Rect& fade, Vec2 point) {
        return GetNode().ToLocal(fade.GetNode().ToWorld({point.X, point.Y, 0})).Y;
    };
    const engine::Box board = engine::RectOf(GetNode()).Box();
    float top = board.Max().Y, bottom = board.Min().Y;
    if (const auto* fade = _fadeTop.Get()) top = std::min(top, edgeOf(*fade, fade->Box().Min()));
    if (const auto* fade = _fadeBottom.Get()) bottom = std::max(bottom, edgeOf(*fade, fade->Box().Max()));
    _cameraMoveController->SetFieldLimits(
        {static_cast<float>(_rules->Width()), static_cast<float>(_rules->Height())},
        {board.X, bottom, board.Width, top - bottom});
}

// ---- Building

std::size_t GameBoard::DotNumber(GridIndex dot) const {
    return static_cast<std::size_t>(dot.Y * _rules->Width() + dot.X);
}

Vec2 GameBoard::PositionOf(GridIndex dot) const {
    const auto width = static_cast<float>(_rules->Width()), height = static_cast<float>(_rules->Height());
    return {(1 - width) / 2 + static_cast<float>(dot.X), (height - 1) / 2 - static_cast<float>(dot.Y)};
}

void GameBoard::InitializeWithLevelData(const LevelData& level) {
    _rules.emplace(level);
    const auto texture = engine::RenderTexture::Make(textureSize, textureSize, {});
    _renderCamera->Target = texture;
    _renderCamera->SetEnabled(false);  // until the win screen wants the texture
    _rawImage->Live = *_renderCamera;
    _rawImage->Texture = texture;
    _rawImage->MarkDirty();
    engine::Node& content = *_deattachableContent;
    content.SetParent(nullptr);
    content.SetPosition(ownSpace);
    content.Scale = {1, 1, 1};

    PlaceDots();
    PlaceArrows(level);
    PlaceField();
    _cameraMoveController->PlayAppear();
    PlayAppearAnimation(appearDelay);
}

void GameBoard::PlaceDots() {
    std::vector<DotModel> dots;
    for (int y = 0; y < _rules->Height(); ++y) {
        for (int x = 0; x < _rules->Width(); ++x) dots.push_back({PositionOf({x, y}), dotRadius});
    }
    for (int i = 0; i < _rules->ArrowCount(); ++i) {
        if (!_rules->IsPlaced(i)) continue;
        for (const GridIndex dot : _rules->Dots(i)) dots[DotNumber(dot)].IsEnabled = true;
    }
    _circlesRenderView->SetDots(std::move(dots));
}

void GameBoard::PlaceArrows(const LevelData& level) {
    _arrows.clear();
    for (int i = 0; i < _rules->ArrowCount(); ++i) {
        if (!_rules->IsPlaced(i)) {
            _arrows.push_back(nullptr);
            ReportUnplaced(i);
            continue;
        }
        const ArrowData& data = level.Arrows[static_cast<std::size_t>(i)];
        std::vector<Vec2> corners;
        for (std::size_t k = 0; k + 1 < data.Positions.size(); k += 2) {
            corners.push_back(PositionOf({data.Positions[k] - 1, data.Positions[k + 1] - 1}));
        }
        const auto model = std::make_shared<ArrowModel>(i, std::move(corners));
        model->State = data.State;
        _arrowsRenderView->AddArrow(model);
        _arrows.push_back(std::make_unique<ArrowController>(model));
    }
}

void GameBoard::ReportUnplaced(int arrow) {
    if (std::exchange(engine::Service<ReportedLevel>().IsReported, true)) return;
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
        for (int i = 0; i < _rules->ArrowCount(); ++i) {
            if (!_rules->IsPlaced(i) || Arrow(i)->State() == ArrowState::Solved) continue;
            appear.Insert(0, Arrow(i)->PlayAppearAnimation());
        }
        appear.OnComplete([this] { AppearAnimationFinished.Raise(); });
    }).Unscaled();
}

// ---- Playing

void GameBoard::Subscribe() {
    Unsubscribe();
    _gestureHandler->OnClick.Add(*this, &GameBoard::OnInputClick);
}

void GameBoard::Unsubscribe() {
    if (auto* gestures = _gestureHandler.Get()) gestures->OnClick.RemoveAll(*this);
}

void GameBoard::OnInputClick(Vec2 localPosition) {
    if (!_rules) return;
    const float unit = 2 * _renderCamera->HalfHeight / engine::RectOf(GetNode()).Height();
    const Vec2 middle = engine::RectOf(GetNode()).Box().Center();
    const Vec2 point = (localPosition - middle) * unit + _renderCamera->GetNode().Position().XY();

    // Lines lie closer on a large field than a finger is wide; the nearest one is meant.
    const float reach = std::max(1.0f, fingerReach * unit);
    // Who taps twice by habit means the arrow that has just left, not its neighbour: that could cost a life.
    const bool isSoon = engine::Clock().UnscaledTime - _lastReleaseTime < doubleTapTime;
    int closest = -1;
    float distance = reach;
    for (int i = 0; i < _rules->ArrowCount(); ++i) {
        if (!_rules->IsOnField(i) && !(isSoon && i == _lastReleased)) continue;
        for (const GridIndex dot : _rules->Dots(i)) {
            const float way = (PositionOf(dot) - point).Length();
            if (way >= distance) continue;
            distance = way;
            closest = i;
        }
    }
    if (closest >= 0 && _rules->IsOnField(closest) && Arrow(closest)->Stands()) TryReleaseArrow(closest);
}

void GameBoard::TryReleaseArrow(int number) {
    ArrowController& arrow = *Arrow(number);
    const auto blocker = _rules->FindBlocker(number);
    if (!blocker) {
        arrow.SetState(ArrowState::Solved);
        _rules->Remove(number);
        _lastReleased = number;
        _lastReleaseTime = engine::Clock().UnscaledTime;
        ArrowMoveCorrect.Raise(number);
        // Only now, because it ends the arrow's own bounce, which may have cost the last life: that loss must
        // not come before the win.
        arrow.LaunchArrow();
        SetGridEnabled(false);
        Play(BoardSound::ArrowClick);
        return;
    }
    ArrowController& other = *Arrow(blocker->Arrow);
    if (other.State() != ArrowState::Mistake) other.HighlightAsCollidedArrow();
    const bool wasMistake = arrow.State() == ArrowState::Mistake;
    if (!wasMistake) {
        arrow.SetState(ArrowState::Mistake);
        if (_lineRendererView->Count() > 0) PlaceAllGridLines(true);
    }
    Play(BoardSound::ArrowWrong);
    ArrowMoveWrong.Raise(number, wasMistake);
    // Until the head's tip touches the edge of the other arrow's line.
    const float way = (PositionOf(blocker->Dot) - PositionOf(_rules->Dots(number).back())).Length();
    const ArrowRendererView& view = *_arrowsRenderView;
    arrow.PlayArrowCollision(std::max(0.0f, way - view.LineWidth() / 2 - view.HeadStandOut()))
        .OnComplete([this] { MistakeAnimationFinished.Raise(); });
}

std::vector<int> GameBoard::GetReleasableArrows() const {
    return _rules ? _rules->Releasable() : std::vector<int>();
}

bool GameBoard::NoArrowsLeft() const {
    return _rules && _rules->IsEmpty();
}

int GameBoard::ShowHint(const std::set<int>& skipIndices) {
    Play(BoardSound::Hint);
    std::vector<int> free = GetReleasableArrows();
    std::erase_if(free, [&](int arrow) { return skipIndices.contains(arrow); });
    if (free.empty()) return -1;
    const int chosen = free[static_cast<std::size_t>(engine::Random().Int(0, static_cast<int>(free.size())))];

    const auto dots = _rules->Dots(chosen);
    Vec2 min = PositionOf(dots[0]), max = min;
    for (const GridIndex dot : dots) {
        const Vec2 place = PositionOf(dot);
        min = {std::min(min.X, place.X), std::min(min.Y, place.Y)};
        max = {std::max(max.X, place.X), std::max(max.Y, place.Y)};
    }
    const Vec2 head = PositionOf(dots.back());
    _cameraMoveController->MoveTo(head, engine::Box::FromMinMax(min, max), [this, chosen] {
        if (!_rules->IsOnField(chosen)) return;  // released while the camera was on its way
        Arrow(chosen)->Hint();
        Arrow(chosen)->SetState(ArrowState::Hint);
    });
    return chosen;
}

// ---- Guide lines

void GameBoard::SetGridEnabled(bool isEnabled) {
    if (isEnabled) {
        Play(BoardSound::GridToggle);
        PlaceAllGridLines(false);
    } else {
        _lineRendererView->Clear();
        GridDisabled.Raise();
    }
}

void GameBoard::PlaceAllGridLines(bool instantly) {
    const auto isMistake = [this](int arrow) { return Arrow(arrow)->State() == ArrowState::Mistake; };
    std::vector<LineModel> lines;
    for (const GuideLine& line : GuideLines(*_rules, isMistake)) {
        const GridIndex way = _rules->HeadDirection(line.Arrow);
        const Vec2 from = PositionOf(_rules->Dots(line.Arrow).back());
        const Vec2 to = from + Vec2{static_cast<float>(way.X), static_cast<float>(-way.Y)} * farAway;
        lines.push_back({from, to, line.IsMistake ? mistakeLineColor : lineColor});
    }
    _lineRendererView->SetLines(std::move(lines), _arrowsRenderView->LineWidth(), !instantly);
}

// ---- Winning

engine::Sequence GameBoard::AnimateFinish() {
    for (int i = 0; i < _rules->ArrowCount(); ++i) {
        if (_rules->IsOnField(i)) Arrow(i)->LaunchArrow();
    }
    SetGridEnabled(false);
    // One tween for all dots: large fields have tens of thousands.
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
            const float down = ui::EaseBoth((now - start - swelling) / shrinking);
            _circlesRenderView->SetRadius(i, (1 + 0.5f * up) * (1 - down) * dotRadius);
        }
        before = now;
    }).Ease(engine::Ease::Linear));
    return ripple;
}

WinPicture GameBoard::ResetArrowsAndGetTexture() {
    _cameraMoveController->SetEnabled(false);
    // They have rippled away, or would have: the player may have been in a hurry.
    for (std::size_t i = 0; i < _circlesRenderView->Dots().size(); ++i) _circlesRenderView->SetRadius(i, 0);
    // All corners in view, with some air around.
    constexpr float big = std::numeric_limits<float>::max();
    Vec2 min{big, big}, max{-big, -big};
    for (int i = 0; i < _rules->ArrowCount(); ++i) {
        if (!_rules->IsPlaced(i)) continue;
        for (const GridIndex dot : _rules->Dots(i)) {
            const Vec2 place = PositionOf(dot);
            min = {std::min(min.X, place.X), std::min(min.Y, place.Y)};
            max = {std::max(max.X, place.X), std::max(max.Y, place.Y)};
        }
        Arrow(i)->Restore();
    }
    if (min.X <= max.X) {
        const float minPreview = 5;
        const Vec2 size = max - min;
        _renderCamera->HalfHeight =
            std::max(std::max(size.X, size.Y) / 2 + _arrowsRenderView->LineWidth() * 2.5f, minPreview);
        _renderCamera->GetNode().SetPosition((min + max) / 2);
    }
    _renderCamera->SetEnabled(true);
    return {_renderCamera->Target, engine::Guard(*this, [this] { PlayAppearAnimation(0); })};
}

// ---- Places

Vec2 GameBoard::GetLowestPartOnGrid() const {
    const Vec2 share = _renderCamera->ToViewport(_circlesRenderView->GetLowestPartOfMesh());
    const engine::Box box = engine::RectOf(_rawImage->GetNode()).Box();
    return _rawImage->GetNode().ToWorld({box.X + share.X * box.Width, box.Y + share.Y * box.Height}).XY();
}

Vec2 GameBoard::ScreenPointOf(GridIndex dot) const {
    const Vec2 world = _deattachableContent->ToWorld(PositionOf(dot)).XY();
    const Vec2 share = _renderCamera->ToViewport(world);
    const engine::Box box = engine::RectOf(_rawImage->GetNode()).Box();
    return engine::WorldToScreen(
        _rawImage->GetNode().ToWorld({box.X + share.X * box.Width, box.Y + share.Y * box.Height}).XY());
}

}  // namespace gameplay
