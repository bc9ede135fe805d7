#pragma once

#include "services/popups/PopupProvider.h"

#include <deque>
#include <map>
#include <memory>
#include <optional>

namespace services {

/// How popups that come by themselves share the player's patience: one at a time, news before invitations,
/// and an invitation only in a visit in which nothing else has come. Features join by `Feature::AddPopups`,
/// screens by a `PopUpsProvidersController`.
class PopupTurns final : public engine::Tracked {
public:
    void Register(std::shared_ptr<const PopupProvider> provider);
    void Unregister(const std::shared_ptr<const PopupProvider>& provider);

    /// What the player waits for, such as why a level can't start: at once, or when the screen is free again.
    void ShowInTurn(std::function<void()> show);
    /// Shows the one whose turn it is, if any waits.
    bool TryShow(PopupPlace place);
    /// One may wait now. Each screen with such popups listens as long as it is shown.
    engine::Event<> Changed;

    // ---- For popups that have their own moment, such as the question for a rating or a result that is told
    // on the feature's own screen
    bool MayInvite() const;
    void PopupCame();

private:
    bool ShowNext(PopupPlace place);
    /// The first one that shows something.
    bool AnyShows(const std::function<bool(const PopupProvider&)>& show) const;

    std::multimap<int, std::shared_ptr<const PopupProvider>> _providers;  // by turn
    std::deque<std::function<void()>> _waiting;
    std::optional<int> _session;  // the latest one in which a popup came
};

}  // namespace services
