#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "engine/data/Keys.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/PressableButton.h"

#include <string>
#include <vector>

namespace banners {

/// What all banners have in common: a card of 152 by 184 with a countdown on top, a title and a button below.
/// The whole card takes the tap. What is not set isn't there. A feature's template starts from it and adds
/// what is its own to `card/art`, which lies behind the rest:
///
///     <Node name="kite_banner" from="banners/frame">
///       <BannerFrame buttonKey="kite_join"/>
///       <Node name="card"><Node name="art"><Node name="kite">…</Node></Node></Node>
///     </Node>
///
/// Its colors are those of the feature's package (`BannerData::Feature`), else the theme's: `banner_top`,
/// `banner_bottom`, `banner_lip`, `banner_text`, `banner_button`, `banner_button_text`, `banner_timer`,
/// `banner_timer_text`. A banner that brings none is a white card, as the game's own are.
class BannerFrame final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// An empty key takes it away.
    void SetTitle(engine::TextKey textKey, std::vector<std::string> values = {});
    void SetButton(engine::TextKey textKey, std::vector<std::string> values = {});
    /// Counts down to that moment, in UTC, and goes with it. The banner stays: to hide it is the feature's
    /// business.
    void SetEnd(engine::Date end, core::ServerClock clock = {});
    void RemoveEnd();
    /// The feature's own component, somewhere in its art.
    template <class T>
    T& Own() const {
        return *GetNode().Below<T>();
    }

    engine::Event<> Clicked;

    void OnCreate() override;

private:
    engine::TextKey _titleKey, _buttonKey;
    engine::Ref<core::LocalizedSdfTextField> _title, _buttonText;
    engine::Ref<engine::Node> _button, _time;
    engine::Ref<ui::Countdown> _countdown;
    engine::Ref<ui::PressableButton> _press;
    core::Deadline _end;
};

}  // namespace banners
