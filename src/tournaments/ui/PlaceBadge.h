#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"
#include "tournaments/records/Messages.h"
#include "ui/effects/Lip.h"

#include <memory>
#include <vector>

namespace tournaments {

/// The number of a place. It is on a disc of metal if this place wins a medal.
class PlaceBadge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// `isSamePlayer`: the player who was shown here has risen or fallen, so the old number fades into the
    /// new one.
    void Show(int place, TrophyType medal, bool isSamePlayer = false);

private:
    struct Metal {
        void Fields(engine::Visitor& visit);

        TrophyType Medal = TrophyType::None;
        engine::Color Face, Lip, Digits;
        std::shared_ptr<const engine::Sprite> Picture;  // replaces the disc; none: the template's own
    };
    void FadeFrom(engine::Node& old);

    std::vector<Metal> _metals;
    engine::Ref<engine::Image> _disc;
    engine::Ref<core::LocalizedSdfTextField> _engraved;  // the number on the disc
    engine::Ref<core::LocalizedSdfTextField> _plain;     // the number of a place without a medal

    std::shared_ptr<const engine::Sprite> _ownDisc;  // the disc's picture in the template
    int _place = 0;
    engine::Tween _change;
};

}  // namespace tournaments
