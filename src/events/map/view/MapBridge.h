#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"
#include "events/map/layout/MapLook.h"
#include "events/map/layout/MapState.h"

#include <vector>

namespace events::map {

/// The way from one stage to the next, behind clouds and a padlock with the next stage's number. When it is
/// open, the clouds move aside as the player scrolls up, and close as they scroll down.
class MapBridge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows the bridge above this stage. The same object may have shown another bridge before.
    void Show(std::uint32_t stageBefore, const MapState& state, const MapLook& look);
    /// Moves the clouds. `at`: from the view's lower edge to that of the bridge; `view`: the view's height.
    void Follow(float at, float view);
    /// Fades in the clouds while the bridge appears below the bar. `below` is the distance between bridge and
    /// bar. If the clouds appeared at once, their edge could be seen behind the bar's round corners.
    void ComeOut(float below);

    /// Opens the padlock: its arc moves up and aside, then all of it fades out.
    void Unlock();
    /// The seconds until the padlock is open. Then the clouds move aside.
    float UntilOpen() const { return _arcDurationY + _arcDurationX; }

private:
    struct Clouds {
        engine::Ref<engine::Node> All;                 // holds the clouds of one side, which move together
        std::vector<engine::Ref<engine::Image>> Each;  // the single clouds, from the middle to the side
    };
    /// How the clouds move on one kind of device. Shares are those of the view's height, from its top.
    struct Parting {
        void Fields(engine::Visitor& visit);

        float UnlockedPos = 0;  // the place of the left clouds when they are open; the right ones mirror it
        float PercentScreenTop = 0.04f, PercentScreenBottom = 1;  // here the clouds are closed, and open
    };
    const Parting& PartingHere() const;
    void Cover(Clouds& clouds, const MapLook::Picture& picture, float outwards);
    void PlaceClouds(float closed);

    engine::Ref<engine::Image> _pond, _arc, _body;
    engine::Ref<core::LocalizedSdfTextField> _stage;
    engine::Ref<engine::CanvasGroup> _lock;
    std::shared_ptr<const engine::Template> _cloud;
    Clouds _left, _right;

    // ---- The movement of the clouds
    float _lockedPos = 0;  // the place of the left clouds when they are closed
    Parting _phone{-212.5f, 0.06f}, _tablet{-240}, _tabletLandscape{-303};
    // ---- The movement of the padlock: its arc moves up, then aside, and at last the padlock fades out
    engine::Vec2 _arcStartPos{0, 0}, _arcFinishPos{30, 10};
    float _arcDurationY = 0.3f, _arcDurationX = 0.5f, _durationAlpha = 0.3f;
    engine::Curve _easeMove = engine::Ease::InOutBack, _easeAlpha = engine::Ease::InOutQuart;

    bool _isUnlocked = false;
    float _parted = 1;  // 0..1, how far the clouds may open; less than 1 until the padlock has opened
    engine::Tween _opening;
};

}  // namespace events::map
