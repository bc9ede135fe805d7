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
    static constexpr float UntilOpen = 0.8f;  // seconds until the padlock is open; then the clouds move aside

private:
    struct Clouds {
        engine::Ref<engine::Node> All;                 // holds the clouds of one side, which move together
        std::vector<engine::Ref<engine::Image>> Each;  // the single clouds, from the middle to the side
    };
    void Cover(Clouds& clouds, const MapLook::Picture& picture, float outwards);
    void PlaceClouds(float closed);

    engine::Ref<engine::Image> _pond, _arc, _body;
    engine::Ref<core::LocalizedSdfTextField> _stage;
    engine::Ref<engine::CanvasGroup> _lock;
    std::shared_ptr<const engine::Template> _cloud;
    Clouds _left, _right;

    bool _isUnlocked = false;
    float _parted = 1;  // 0..1, how far the clouds may open; less than 1 until the padlock has opened
    engine::Tween _opening;
};

}  // namespace events::map
