#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/RenderTexture.h"
#include "gameplay/board/CameraMoveController.h"
#include "gameplay/board/LevelPlay.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "gameplay/render/ArrowController.h"
#include "gameplay/render/ArrowRendererView.h"
#include "gameplay/render/DotsRenderView.h"
#include "gameplay/render/LineRendererView.h"

#include <memory>
#include <span>
#include <vector>

namespace gameplay {

/// Shows a level in play. Fingers play it: a tap becomes a release or a bounce, as `LevelPlay` decides.
///
/// The level has a space of its own, with one unit between neighbouring dots and the field's middle at the
/// origin. A camera films it into a square texture as large as the board's longer side; the board cuts off
/// the rest.
class GameBoard final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    engine::Event<int, bool> ArrowMoveWrong;  // the arrow's number, and whether it had bounced before
    engine::Event<int> ArrowMoveCorrect;
    engine::Event<> AppearAnimationFinished;
    engine::Event<int> MistakeAnimationFinished;
    engine::Event<> GridDisabled;

    /// Builds the board; called once. Arrows that have left before aren't shown.
    void InitializeWithLevelData(std::shared_ptr<LevelPlay> play);
    /// The board takes taps from `Subscribe` to `Unsubscribe`.
    void Subscribe();
    void Unsubscribe();

    std::vector<int> GetReleasableArrows() const;
    bool NoArrowsLeft() const;
    /// Shows a hint: one of the arrows that may leave, chosen by chance. Returns false if all of them are
    /// shown as hints already.
    bool ShowHint();
    void SetGridEnabled(bool isEnabled);

    /// Plays the end of a won level: the dots swell and vanish in a ring.
    engine::Sequence AnimateFinish();
    /// Draws the whole level as it was at its start, for the win screen.
    WinPicture ResetArrowsAndGetTexture();
    /// The middle of the field's lower edge, in world coordinates.
    engine::Vec2 GetLowestPartOnGrid() const;
    /// The place of a dot on the screen, in pixels: for lessons, scripts and tests.
    engine::Vec2 ScreenPointOf(GridIndex dot) const;
    float LineWidth() const { return _arrowsRenderView->LineWidth(); }
    const ReleaseRules* Rules() const { return _play ? &_play->Rules() : nullptr; }

    void OnInputClick(engine::Vec2 localPosition);
    void OnCreate() override { KeepPictureSquare(); }
    void OnResized() override;

private:
    void KeepPictureSquare();
    void PlaceField();  // between the faded strips at the board's ends
    void PlaceDots();
    void PlaceArrows(const LevelData& level);
    void ReportUnplaced(int arrow);
    void PlayAppearAnimation(float delay);
    void ShowTurningDots(int arrow, bool areShown);
    void TryReleaseArrow(int arrow);
    void PlaceAllGridLines(bool instantly);
    void Paint();

    ArrowController* Arrow(int arrow) { return _arrows[arrow].get(); }
    std::size_t DotNumber(GridIndex dot) const;
    engine::Vec2 PositionOf(GridIndex dot) const;
    engine::Box BoxAround(std::span<const GridIndex> dots) const;

    engine::Ref<engine::Node> _deattachableContent;
    engine::Ref<ArrowRendererView> _arrowsRenderView;
    engine::Ref<DotsRenderView> _circlesRenderView;
    engine::Ref<LineRendererView> _lineRendererView;
    engine::Ref<GestureHandler> _gestureHandler;
    engine::Ref<engine::Camera> _renderCamera;
    engine::Ref<engine::TextureImage> _rawImage;
    engine::Ref<CameraMoveController> _cameraMoveController;
    // The faded strips at the upper and lower end of the board. Dots behind them can't be seen.
    engine::Ref<engine::Rect> _fadeTop, _fadeBottom;

    std::shared_ptr<LevelPlay> _play;
    int _lastReleased = -1;
    double _lastReleaseTime = 0;
    engine::Vec2 _lastTap;
    // The arrows by their numbers; null for an arrow that couldn't be placed.
    std::vector<std::unique_ptr<ArrowController>> _arrows;
};

}  // namespace gameplay
