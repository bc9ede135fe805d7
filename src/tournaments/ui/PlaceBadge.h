#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "tournaments/records/Messages.h"
#include "ui/effects/Lip.h"

#include <memory>
#include <vector>

namespace tournaments {

/// The number of a place. It is on a colored disc, or on the medal if this place wins one.
class PlaceBadge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(int place, TrophyType medal);

private:
    struct Metal {
        void Fields(engine::Visitor& visit);

        TrophyType Medal = TrophyType::None;
        std::shared_ptr<const engine::Sprite> Picture;  // none: the disc is plain
        engine::Color Face, Lip, Digits;
    };

    std::vector<Metal> _metals;
    engine::Ref<engine::Image> _disc;
    engine::Ref<core::LocalizedSdfTextField> _engraved;  // the number on the disc
    // The number of a place without a medal; null if the badge is only used with medals.
    engine::Ref<core::LocalizedSdfTextField> _plain;
};

}  // namespace tournaments
