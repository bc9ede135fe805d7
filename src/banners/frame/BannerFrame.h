#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "engine/data/Keys.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/PressableButton.h"

#include <string>
#include <vector>

namespace banners {

/// The parts that all banners have: a card of 152 by 184 with a countdown at the top, and a title and a
/// button at the bottom. Parts that aren't set are hidden. A tap anywhere on the card counts. A feature's
/// template begins with this one and adds its own picture to `card/art`, behind the other parts:
///
///     <Node name="kite_banner" from="banners/frame">
///       <BannerFrame buttonKey="kite_join"/>
///       <Node name="card"><Node name="art"><Node name="kite">…</Node></Node></Node>
///     </Node>
///
/// Its colors are from the feature's package (`BannerData::Feature`), or else from the theme: `banner_top`,
/// `banner_bottom`, `banner_lip`, `banner_text`, `banner_button`, `banner_button_text`, `banner_timer`,
/// `banner_timer_text`. In the theme, banners are white cards.
class BannerFrame final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Sets the banner's title. An empty key hides it.
    void SetTitle(engine::TextKey textKey, std::vector<std::string> values = {});
    void SetButton(engine::TextKey textKey);
    /// Shows a countdown to this time, in UTC or local. At the end, the countdown disappears, but the banner
    /// stays until the feature hides it.
    void SetEnd(engine::Date end, core::ServerClock clock = {});
    void RemoveEnd();
    /// The feature's own component in the banner's picture.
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
