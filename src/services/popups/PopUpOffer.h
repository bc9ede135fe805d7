#pragma once

#include "engine/base/Event.h"
#include "services/popups/IPopUpProvider.h"

#include <functional>

namespace services {

/// What most features give to a screen that lets them show their popups: one function that shows what waits,
/// if anything does. It is asked again whenever there is news.
///   return std::make_unique<PopUpOffer>(Changed, [this] { return ShowWhatWaits(); });
class PopUpOffer final : public IPopUpProvider, public engine::Tracked {
public:
    PopUpOffer(engine::Event<>& news, std::function<bool()> show) : _news(news), _show(std::move(show)) {}

    bool TryShowPopUp() override { return _show(); }
    void Subscribe() override;
    void Unsubscribe() override { _news.RemoveAll(*this); }

private:
    engine::Event<>& _news;
    std::function<bool()> _show;
};

}  // namespace services
