#pragma once

#include "engine/data/Keys.h"
#include "engine/scene/Template.h"
#include "ui/effects/Gradient.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace events {

/// The look of an event's banner. One picture is for all states, but some states may have their own:
///
///   <EventBannerArt type="sailing">
///     <states><item name="done" look="banner_done"/><item name="locked" colorKey="tonal"/></states>
///   </EventBannerArt>
///
/// States are "locked", "play", "done" (all is won) and "over" (its time is up).
class EventBannerArt final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(std::string_view state);
    /// The banner's type in analytics.
    const std::string& Type() const { return _type; }

private:
    struct State {
        void Fields(engine::Visitor& visit);

        std::string Name;
        std::shared_ptr<const engine::Template> Look;  // this state's picture, instead of the usual one
        engine::ColorKey ColorKey;  // one color for the whole card, instead of its gradient
    };

    std::string _type;
    engine::Ref<ui::Gradient> _card;
    engine::Ref<engine::Node> _usual;
    std::vector<State> _states;

    engine::Ref<engine::Node> _look;
    std::optional<std::vector<ui::GradientStop>> _usualStops;  // the card's own, from the first `Show` on
};

}  // namespace events
