#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"
#include "events/map/layout/MapLook.h"
#include "events/map/layout/MapState.h"

#include <vector>

namespace events::map {

/// The way from one stage to the next: clouds lie over it, held by a padlock with the next stage's number.
/// Once that is open, they make way for whoever comes from below, and close behind whoever goes back.
class MapBridge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// It served other stages before.
    void Show(std::uint32_t stageBefore, const MapState& state, const MapLook& look);
    /// Where it stands in a view of that height: its lower edge from the view's.
    void Follow(float at, float view);
    /// So far its lower edge has come out below the bar. The clouds' own edge would look out behind the bar's
    /// round corners: they come into sight after it.
    void ComeOut(float below);

    /// The arc rises and goes aside, then all fades.
    void Unlock();
    static constexpr float UntilOpen = 0.8f;  // seconds; from then on the clouds follow

private:
    struct Clouds {
        engine::Ref<engine::Node> All;                 // move together
        std::vector<engine::Ref<engine::Image>> Each;  // from the middle outwards
    };
    void Cover(Clouds& clouds, const MapLook::Picture& picture, float outwards);
    void PlaceClouds(float closed);

    engine::Ref<engine::Image> _pond, _arc, _body;
    engine::Ref<core::LocalizedSdfTextField> _stage;
    engine::Ref<engine::CanvasGroup> _lock;
    std::shared_ptr<const engine::Template> _cloud;
    Clouds _left, _right;

    bool _isUnlocked = false;
    float _parted = 1;  // while the padlock opens: how much of the way the clouds may go
    engine::Tween _opening;
};

}  // namespace events::map
