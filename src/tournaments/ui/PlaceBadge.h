#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "tournaments/records/Messages.h"
#include "ui/effects/Lip.h"

#include <memory>
#include <vector>

namespace tournaments {

/// The number of a place, on a disc of metal or on the medal itself if that place wins one.
class PlaceBadge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(int place, TrophyType medal);

private:
    struct Metal {
        void Fields(engine::Visitor& visit);

        TrophyType Medal = TrophyType::None;
        std::shared_ptr<const engine::Sprite> Picture;  // none: a plain disc
        engine::Color Face, Lip, Digits;
    };

    std::vector<Metal> _metals;
    engine::Ref<engine::Image> _disc;
    engine::Ref<core::LocalizedSdfTextField> _engraved;  // on the disc
    engine::Ref<core::LocalizedSdfTextField> _plain;     // without a medal; none: it is never shown without
};

}  // namespace tournaments
