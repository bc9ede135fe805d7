#pragma once

#include "awards/server/AwardPictures.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/run/Routine.h"
#include "engine/tween/Tween.h"

#include <cstdint>

namespace ui {
class RewardPage;
}  // namespace ui

namespace awards {

/// Shows an award on a page of the popup with the player's rewards, as soon as its picture is there.
void ShowAward(ui::RewardPage& page, std::uint32_t award);

/// The look of an award.
struct AwardLook {
    bool IsWon = true;  // false: half transparent, for a cup that isn't won yet
    // The crown above an award, and the place that is written on it. Only the player's profile knows them.
    MedalSubType Crown = MedalSubType::None;
    std::uint32_t Rank = 0;

    bool operator==(const AwardLook&) const = default;
};

/// The picture of any award, for all templates. Each fits into a box of 160 by 156 and touches its lower
/// edge. Only a crown is 25 higher than the box. Scale its node for other sizes:
///
///   <Node name="cup" from="awards/picture" scale="0.5"/>
///   _cup->Show(awards::AwardsManager::CupOf(2026, 8));
///
/// During a download it shows a blank cup, and after a failure a sign. With `isAwaited` it goes on waiting
/// for its picture after a failure, and the sign shows that this takes long. In a game without awards it
/// shows nothing.
class AwardPicture final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows this award. 0: the award isn't known yet.
    void Show(std::uint32_t award, AwardLook look = {});
    void Clear();
    /// Call this when the player begins to look at the picture: if it is missing, it is asked for again.
    void TryAgain();

    // `Late` means that an awaited picture takes long, but may still come.
    enum class State { Empty, Loading, Late, Shown, Failed };
    State GetState() const { return _state; }
    engine::Event<> StateChanged;  // also raised within `Show` if the picture is already there

    void OnCreate() override;
    void OnEnable() override;

private:
    void Ask();
    engine::Routine AskLater();
    void Draw(AwardPictures::Picture picture);
    void SetState(State state);
    void Arrive();
    void Shine();
    engine::Routine Await();

    AwardResourceType _size = AwardResourceType::Thumbnail;
    bool _isAwaited = false;
    bool _skipFadeAnimations = false;  // an awaited picture replaces the blank cup at once
    engine::ColorKey _lockedColorKey = "awards_dc_locked_cup"_color, _wonColorKey = "white"_color;
    engine::Ref<engine::Node> _blank, _failed;
    engine::Ref<engine::Rect> _light;  // a light that moves across the blank cup
    engine::Ref<engine::Image> _picture, _crown;
    engine::Ref<core::LocalizedSdfTextField> _rank;  // on the crown

    State _state = State::Empty;
    std::uint32_t _award = 0;
    AwardLook _look;
    double _askedAt = 0;  // the game's time when the present award was asked for
    engine::Tween _shine, _arrival;
    engine::RoutineHandle _patience, _askingLater;
};

}  // namespace awards
