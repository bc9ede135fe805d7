#pragma once

#include "engine/layout/Rect.h"

#include <cstdint>
#include <functional>
#include <string>

namespace events::postcard {

/// A level on a postcard, and the places on the screen beside which its preview can appear.
struct LevelPreviewData {
    std::string LevelId;
    std::uint32_t Stage = 0;  // the level's card, from 0
    std::uint32_t Difficulty = 0;
    std::uint32_t Metadata = 0;             // the level's `Meta` in the event's balance
    engine::Ref<engine::Rect> Target = {};  // the level's cell
    /// The mark on the cell. In a begun level, the ring that shows its progress.
    engine::Ref<engine::Rect> AdditionalTarget = {};
    engine::Ref<engine::Rect> AreaRt = {};  // the card
    float Scale = 1;                        // the scale of the cell, which is drawn with 80 units
    bool IsNewLevel = true;                 // the player hasn't begun the level
};

/// Shows more of the level that the player has chosen on a postcard, such as a small picture of it. Events
/// want a preview if their balance says `IsPreview`. This game has none; a game with one binds it in its
/// container, under this type. The object must also be `Tracked`, as components and services are.
class ILevelPreviewController {
public:
    virtual ~ILevelPreviewController() = default;

    virtual bool IsShown() const = 0;
    virtual std::uint32_t Stage() const = 0;         // the card of the level in SetData
    virtual std::string CurrentLevelId() const = 0;  // the level that is shown, or was shown last

    /// Called before the screen of this event opens.
    virtual void Initialize(std::uint32_t eventType, std::uint32_t eventId) = 0;
    virtual void OnScreenShow(engine::Node& screen) = 0;
    virtual void OnScreenHide() = 0;
    /// The screen has gone for good.
    virtual void DoFinalize() = 0;

    /// The player has chosen this level. It isn't shown before `ShowAnimation` or `ChangeView`.
    virtual void SetData(LevelPreviewData level) = 0;
    virtual void ShowAnimation(bool isAnimated) = 0;
    virtual void HideAnimation(bool isAnimated) = 0;
    /// Shows the level of SetData, in place of the one that is shown now.
    virtual void ChangeView(bool isAnimated) = 0;

    /// A tap on the preview must call `click`, which plays the level.
    virtual void Subscribe(std::function<void()> click) = 0;
    virtual void Unsubscribe() = 0;
};

}  // namespace events::postcard
