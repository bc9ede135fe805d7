#include "services/popups/PopupTurns.h"

#include <algorithm>
#include <utility>

namespace services {

void PopupTurns::Register(std::shared_ptr<const PopupProvider> provider) {
    provider->Changed.Add(*this, [this] { Changed.Raise(); });
    _providers.emplace(provider->Turn, std::move(provider));
}

void PopupTurns::Unregister(const std::shared_ptr<const PopupProvider>& provider) {
    provider->Changed.RemoveAll(*this);
    std::erase_if(_providers, [&](const auto& entry) { return entry.second == provider; });
}

void PopupTurns::ShowInTurn(std::function<void()> show) {
    if (Changed.Empty()) return show();  // no popup opens by itself on the present screen
    _waiting.push_back(std::move(show));
    Changed.Raise();
}

bool PopupTurns::TryShow(PopupPlace place) {
    if (!_waiting.empty()) {
        const auto show = std::move(_waiting.front());
        _waiting.pop_front();
        show();
        return true;
    }
    const auto providers = _providers;  // a feature may be removed while it or another one is asked
    return std::ranges::any_of(providers, [&](const auto& entry) {
        return std::ranges::find(_providers, entry) != _providers.end() && entry.second->Show(place);
    });
}

}  // namespace services
