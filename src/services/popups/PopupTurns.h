#pragma once

#include "services/popups/PopupProvider.h"

#include <deque>
#include <map>
#include <memory>

namespace services {

/// Decides which popup opens by itself, and when: only one at a time, in the features' turns. Features join
/// by `Feature::AddPopups`, screens by a `PopUpsProvidersController`.
class PopupTurns final : public engine::Tracked {
public:
    void Register(std::shared_ptr<const PopupProvider> provider);
    void Unregister(const std::shared_ptr<const PopupProvider>& provider);

    /// Opens an answer that the player waits for, such as why a level can't start: at once, or when the
    /// screen is free again.
    void ShowInTurn(std::function<void()> show);
    /// Opens the next waiting popup, if there is one.
    bool TryShow(PopupPlace place);
    /// Raised when a popup may be waiting. Each screen with such popups listens while it is shown.
    engine::Event<> Changed;

private:
    std::multimap<int, std::shared_ptr<const PopupProvider>> _providers;  // sorted by their turn
    std::deque<std::function<void()>> _waiting;
};

}  // namespace services
