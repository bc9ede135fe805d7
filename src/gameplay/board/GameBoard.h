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

/// Shows a level in play, and lets fingers play it: a tap becomes the release or the bounce that `LevelPlay`
/// makes of it.
///
/// The level stands in a space of its own, one unit between neighbouring dots, the field's middle at its
/// origin. A camera films it into a square texture as high as the board, which cuts off the sides.
class GameBoard final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    engine::Event<int, bool> ArrowMoveWrong;  // its number, and whether it was a mistake before
    engine::Event<int> ArrowMoveCorrect;
    engine::Event<> AppearAnimationFinished;
    engine::Event<int> MistakeAnimationFinished;
    engine::Event<> GridDisabled;

    /// Once. Arrows that have left are gone.
    void InitializeWithLevelData(std::shared_ptr<LevelPlay> play);
    /// Whether taps reach the board.
    void Subscribe();
    void Unsubscribe();

    std::vector<int> GetReleasableArrows() const;
    bool NoArrowsLeft() const;
    /// Shows an arrow that may leave, by chance. False when all such are shown already.
    bool ShowHint();
    void SetGridEnabled(bool isEnabled);

    /// Dots swell and vanish in a ring.
    engine::Sequence AnimateFinish();
    /// The whole level as it was, for the win screen.
    WinPicture ResetArrowsAndGetTexture();
    /// Again when the fades have changed: the field lies between them.
    void PlaceField();
    /// A point in the world below the field's dots.
    engine::Vec2 GetLowestPartOnGrid() const;
    /// Where a dot is on the screen, in pixels: for lessons, scripts and tests.
    engine::Vec2 ScreenPointOf(GridIndex dot) const;
    float LineWidth() const { return _arrowsRenderView->LineWidth(); }
    const ReleaseRules* Rules() const { return _play ? &_play->Rules() : nullptr; }
    /// Whether an arrow has appeared: from then on it answers taps.
    bool Stands(int arrow) const { return _arrows[arrow]->Stands(); }

    void OnInputClick(engine::Vec2 localPosition);
    void OnCreate() override { KeepPictureSquare(); }
    void OnResized() override;

private:
    void KeepPictureSquare();
    void PlaceDots();
    void PlaceArrows(const LevelData& level);
    void ReportUnplaced(int arrow);
    void PlayAppearAnimation(float delay);
    void ShowTurningDots(int arrow, bool areShown);
    void TryReleaseArrow(int arrow);
    void Flash(int arrow);
    /// Moves the view to what has barred the arrow, if that lies outside.
    void ShowBlocker(int arrow, ReleaseRules::Blocker blocker);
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
    engine::Ref<engine::Rect> _fadeTop, _fadeBottom;  // over the board's ends: what lies there isn't seen

    std::shared_ptr<LevelPlay> _play;
    int _lastReleased = -1;
    double _lastReleaseTime = 0;
    std::vector<std::unique_ptr<ArrowController>> _arrows;  // by number; none where one couldn't be placed
};

}  // namespace gameplay
