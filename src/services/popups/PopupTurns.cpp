#include "services/popups/PopupTurns.h"

#include "core/container/ProjectContext.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>
#include <utility>

namespace services {

namespace {

int PresentSession() {
    const auto* app = core::ProjectContext::GetInstance<platform::IQuellAppController>();
    return app ? app->SessionNumber() : 0;
}

}  // namespace

void PopupTurns::Register(std::shared_ptr<const PopupProvider> provider) {
    provider->Changed.Add(*this, [this] { Changed.Raise(); });
    _providers.emplace(provider->Turn, std::move(provider));
}

void PopupTurns::Unregister(const std::shared_ptr<const PopupProvider>& provider) {
    provider->Changed.RemoveAll(*this);
    std::erase_if(_providers, [&](const auto& entry) { return entry.second == provider; });
}

void PopupTurns::ShowInTurn(std::function<void()> show) {
    if (Changed.Empty()) {  // no popup opens by itself on the present screen
        PopupCame();
        return show();
    }
    _waiting.push_back(std::move(show));
    Changed.Raise();
}

bool PopupTurns::TryShow(PopupPlace place) {
    const bool isShown = ShowNext(place);
    if (isShown) PopupCame();
    return isShown;
}

bool PopupTurns::ShowNext(PopupPlace place) {
    if (!_waiting.empty()) {
        const auto show = std::move(_waiting.front());
        _waiting.pop_front();
        show();
        return true;
    }
    const auto tellNews = [&](const PopupProvider& popups) {
        return popups.TellNews && popups.TellNews(place);
    };
    if (AnyShows(tellNews)) return true;
    if (place != PopupPlace::MainScreen || !MayInvite()) return false;
    return AnyShows([](const PopupProvider& popups) { return popups.Invite && popups.Invite(); });
}

bool PopupTurns::AnyShows(const std::function<bool(const PopupProvider&)>& show) const {
    const auto providers = _providers;  // a feature may be removed while it or another one is asked
    return std::ranges::any_of(providers, [&](const auto& entry) {
        return std::ranges::find(_providers, entry) != _providers.end() && show(*entry.second);
    });
}

bool PopupTurns::MayInvite() const {
    return _session != PresentSession();
}

void PopupTurns::PopupCame() {
    _session = PresentSession();
}

}  // namespace services
