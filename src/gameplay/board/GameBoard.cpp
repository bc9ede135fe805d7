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
#include <cmath>
#include <limits>
#include <utility>

namespace gameplay {

using engine::Vec2;

namespace {

constexpr int textureSize = 2048;
constexpr engine::Vec3 ownSpace{1000, 1000, 1000};  // far from what the screen's camera sees

constexpr float appearDelay = 0.3f;
constexpr float hardlyLarger = 1.1f;  // a field of so many views would only lose its edges
constexpr float dotRadius = 0.08f;
constexpr float tapRadius = 1;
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
    visit("leastDotDistance", self._leastDotDistance);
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
    if (_normalView == 0) return;
    const bool isNormal = std::abs(_renderCamera->HalfHeight - _normalView) < 1e-3f;
    const bool isOnItsWay = !_cameraMoveController->Enabled();
    if (isNormal || isOnItsWay) ChooseNormalView();
    if (isNormal) ShowNormalView();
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
    _cameraMoveController->SetEnabled(false);
    _nearestView = _renderCamera->HalfHeight;
    PlayAppearAnimation(appearDelay, true);
}

void GameBoard::PlaceDots() {
    std::vector<DotModel> dots;
    for (int y = 0; y < _rules->Height(); ++y) {
        for (int x = 0; x < _rules->Width(); ++x) dots.push_back({PositionOf({x, y}), dotRadius});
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

// ---- Appearing

float GameBoard::CalculateAppearOrthoSize() const {
    const Vec2 size = engine::RectOf(GetNode()).Size();
    const auto heightOf = [](const engine::Ref<engine::Rect>& fade) { return fade ? fade->Height() : 0; };
    const float visible = size.Y - heightOf(_fadeTop) - heightOf(_fadeBottom);
    if (visible <= 0 || size.X <= 0) return 0;
    const auto width = static_cast<float>(_rules->Width()), height = static_cast<float>(_rules->Height());
    return 0.5f * size.Y / visible * std::max(height, width * visible / size.X);
}

void GameBoard::ChooseNormalView() {
    const float whole = CalculateAppearOrthoSize();
    const float furthest = engine::RectOf(GetNode()).Height() / (2 * _leastDotDistance);
    _normalView = std::max(_nearestView, whole <= hardlyLarger * furthest ? whole : furthest);
}

void GameBoard::ShowNormalView() {
    _renderCamera->HalfHeight = _normalView;
    engine::Node& camera = _renderCamera->GetNode();
    camera.SetPosition(ViewOf(camera.Position().XY()));
}

void GameBoard::AddCameraAppear(engine::Sequence& sequence) {
    // The player sees the whole field first, then the camera settles.
    const float whole = CalculateAppearOrthoSize();
    if (whole <= hardlyLarger * _normalView) return;
    engine::Sequence zoom(*_renderCamera);
    zoom.Append(engine::To(*_renderCamera, &engine::Camera::HalfHeight, whole, 1.5f).Ease(ui::DefaultCurve));
    // The screen may be turned meanwhile: then the normal view is another one.
    const auto settle = [this, whole](float share) {
        _renderCamera->HalfHeight = engine::Lerp(whole, _normalView, share);
    };
    zoom.Append(engine::Value(*this, 0.0f, 1.0f, 1.2f, settle).Ease(ui::EaseBoth));
    sequence.Append(zoom);
}

void GameBoard::ShowDotsOf(int arrow) {
    for (const GridIndex dot : _rules->Dots(arrow)) _circlesRenderView->SetEnabled(DotNumber(dot), true);
}

void GameBoard::PlayAppearAnimation(float delay, bool withCamera) {
    engine::After(*this, delay, [this, withCamera] {
        engine::Sequence appear(*this);
        if (withCamera) {
            ChooseNormalView();
            ShowNormalView();
            AddCameraAppear(appear);
        }
        for (int i = 0; i < _rules->ArrowCount(); ++i) {
            if (!_rules->IsPlaced(i)) continue;
            ShowDotsOf(i);
            if (Arrow(i)->State() != ArrowState::Solved) appear.Insert(0, Arrow(i)->PlayAppearAnimation());
        }
        appear.OnComplete([this] {
            AppearAnimationFinished.Raise();
            _cameraMoveController->SetFieldLimits(
                {static_cast<float>(_rules->Width()), static_cast<float>(_rules->Height())});
            _cameraMoveController->SetEnabled(true);
        });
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

    // Who taps twice by habit means the arrow that has just left, not its neighbour: that could cost a life.
    const bool isSoon = engine::Clock().UnscaledTime - _lastReleaseTime < doubleTapTime;
    int closest = -1;
    float distance = tapRadius;
    for (int i = 0; i < _rules->ArrowCount(); ++i) {
        if (!_rules->IsOnField(i) && !(isSoon && i == _lastReleased)) continue;
        for (const GridIndex dot : _rules->Dots(i)) {
            const float way = (PositionOf(dot) - point).Length();
            if (way >= distance) continue;
            distance = way;
            closest = i;
        }
    }
    if (closest >= 0 && _rules->IsOnField(closest)) TryReleaseArrow(closest);
}

void GameBoard::TryReleaseArrow(int number) {
    ArrowController& arrow = *Arrow(number);
    const auto blocker = _rules->FindBlocker(number);
    if (!blocker) {
        arrow.SetState(ArrowState::Solved);
        _rules->Remove(number);
        _lastReleased = number;
        _lastReleaseTime = engine::Clock().UnscaledTime;
        ShowDotsOf(number);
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

float GameBoard::HeightInField(const engine::Ref<engine::Rect>& fade) const {
    return fade ? fade->Height() * 2 * _renderCamera->HalfHeight / engine::RectOf(GetNode()).Height() : 0;
}

Vec2 GameBoard::ViewOf(Vec2 point) const {
    // `before` and `behind`: how far the camera sees to either side.
    const auto place = [](float wanted, int fieldSize, float before, float behind) {
        const float edge = static_cast<float>(fieldSize) / 2;
        const float first = before - edge, last = edge - behind;
        return first < last ? std::clamp(wanted, first, last) : (first + last) / 2;
    };
    const Vec2 size = engine::RectOf(GetNode()).Size();
    const float half = _renderCamera->HalfHeight, aside = half * size.X / size.Y;
    return {place(point.X, _rules->Width(), aside, aside),
        place(point.Y, _rules->Height(), half - HeightInField(_fadeBottom), half - HeightInField(_fadeTop))};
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
    // What lies under the fades isn't seen.
    min.Y -= HeightInField(_fadeBottom);
    max.Y += HeightInField(_fadeTop);
    const Vec2 view = ViewOf(PositionOf(dots.back()));
    _cameraMoveController->MoveTo(view, engine::Box::FromMinMax(min, max), [this, chosen] {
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
        if (!_rules->IsOnField(i)) continue;
        Arrow(i)->LaunchArrow();
        ShowDotsOf(i);
    }
    SetGridEnabled(false);
    engine::Sequence ripple(*this);
    const auto& dots = _circlesRenderView->Dots();
    for (std::size_t i = 0; i < dots.size(); ++i) {
        const auto scale = [this, i](float factor) { _circlesRenderView->SetRadius(i, factor * dotRadius); };
        const float start = 0.03f * dots[i].Position.Length();
        ripple.Insert(start, engine::Value(*this, 1.0f, 1.5f, 0.15f, scale).Ease(ui::DefaultCurve));
        ripple.Insert(start + 0.15f, engine::Value(*this, 1.5f, 0.0f, 0.3f, scale).Ease(ui::DefaultCurve));
    }
    return ripple;
}

WinPicture GameBoard::ResetArrowsAndGetTexture() {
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
    return {_renderCamera->Target, engine::Guard(*this, [this] { PlayAppearAnimation(0, false); })};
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
