#pragma once

#include "awards/server/AwardPictures.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/run/Routine.h"
#include "engine/tween/Tween.h"

#include <cstdint>

namespace awards {

/// How an award is shown.
struct AwardLook {
    bool IsWon = true;                        // else it is seen through: a cup to come
    MedalSubType Crown = MedalSubType::None;  // of a tournament's medal: its metal, and its crown
    std::uint32_t Rank = 0;                   // on its plinth

    bool operator==(const AwardLook&) const = default;
};

/// The picture of an award, for any template: cups, medals on their stands and what events give, all in one
/// box of 160 by 156, foot on the lower edge; a crown stands out by 25. Scale its node for other sizes:
///
///   <Node name="cup" from="awards/picture" scale="0.5"/>
///   _cup->Show(awards::AwardsManager::CupOf(2026, 8));
///
/// It may still be on its way from the network: a blank cup stands for it. One that can't be had, or is a
/// long time coming, leaves a sign, and is asked for again as long as somebody may see that. Empty in a game
/// without awards.
class AwardPicture final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// 0: it isn't known yet which award it will be.
    void Show(std::uint32_t award, AwardLook look = {});
    void Clear();

    enum class State { Empty, Loading, Late, Shown, Failed };  // late: it may still come
    State GetState() const { return _state; }
    engine::Event<> StateChanged;  // also within `Show`, when it is there already

    void OnEnable() override;

private:
    void Ask();
    engine::Routine AskAgain();
    void Draw(AwardPictures::Picture picture);
    void SetState(State state);
    void Shine();
    engine::Routine Await();

    AwardResourceType _size = AwardResourceType::Thumbnail;
    engine::ColorKey _lockedColorKey = "awards_dc_locked_cup"_color, _wonColorKey = "white"_color;
    engine::Ref<engine::Node> _blank, _failed, _stand;
    engine::Ref<engine::Rect> _light;  // crosses the blank cup
    engine::Ref<engine::Image> _picture, _medal, _emblem, _crown;
    engine::Ref<core::LocalizedSdfTextField> _rank;

    State _state = State::Empty;
    std::uint32_t _award = 0;
    AwardLook _look;
    engine::Tween _shine;
    engine::RoutineHandle _patience, _askingAgain;
};

}  // namespace awards
