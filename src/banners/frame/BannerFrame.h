#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "engine/draw/Image.h"
#include "ui/kit/Countdown.h"

#include <string>
#include <vector>

namespace banners {

/// What all banners have in common: a card of 152 by 184 with a countdown on top, a title and a button below.
/// The whole card is the button. What is not set isn't there. A feature's template starts from it and adds
/// what is its own to `art`, which is cut at the card's edge:
///
///     <Node name="kite_banner" from="banners/frame">
///       <BannerFrame buttonKey="kite_join"/>
///       <Node name="card"><Node name="art"><Node name="kite">…</Node></Node></Node>
///     </Node>
///
/// Its colors are those of the nearest package (`BannerData::Feature`), else the theme's: `banner_top`,
/// `banner_bottom`, `banner_lip`, `banner_text`, `banner_button`, `banner_button_text`, `banner_timer`,
/// `banner_timer_text`. A guest that brings none is a white card, as the game's own banners are.
class BannerFrame final : public engine::Component {
public:
    static void Fields(BannerFrame& self, engine::Visitor& visit);

    void SetTitle(const std::string& textKey, std::vector<std::string> values = {});
    void SetButton(const std::string& textKey, std::vector<std::string> values = {});
    /// To that moment, in UTC. The banner stays when it has come: hiding it is the feature's business.
    void SetEnd(engine::Date end, core::ServerClock clock = {});
    void RemoveEnd();
    /// The feature's own component, somewhere in its art.
    template <class T>
    T& Own() const {
        return *GetNode().Below<T>();
    }

    void OnCreate() override;

private:
    std::string _titleKey, _buttonKey;
    engine::Ref<core::LocalizedSdfTextField> _title, _button;
    engine::Ref<engine::Node> _buttonPlace, _time;
    engine::Ref<ui::Countdown> _countdown;
    core::Deadline _end;
};

}  // namespace banners
