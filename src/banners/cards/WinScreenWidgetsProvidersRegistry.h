#pragma once

#include "banners/cards/WidgetData.h"
#include "gameplay/modes/GameMode.h"

#include <vector>

namespace banners {

/// The cards of one feature. It adds them with `Feature::AddTo<WinScreenWidgetsProvidersRegistry>(cards)`.
class IWidgetsProvider : public engine::Tracked {
public:
    /// The feature's cards for the screen after a level. Called before each such screen. The list may be
    /// empty. CardRule helps to decide.
    virtual std::vector<WidgetData> GetWidgetsData(gameplay::GameMode mode) = 0;
    /// Raised to remove a card from the screen, for example when its event has ended.
    engine::Event<const QuellWidgetId&> TerminationRequest;
};

/// All features that put cards on the screen after a level.
class WinScreenWidgetsProvidersRegistry final : public engine::Tracked {
public:
    void Register(IWidgetsProvider& provider);
    /// Removes the feature, and its cards from the screen.
    void Unregister(IWidgetsProvider& provider);

    /// All cards for the screen after a level. They are sorted by priority, then in the order of the
    /// features.
    std::vector<WidgetData> GetWinScreenWidgetsList(gameplay::GameMode mode);
    /// Raised to remove a card from the open screen. Later screens aren't affected.
    engine::Event<const QuellWidgetId&> TerminationRequest;

private:
    struct Provider {
        IWidgetsProvider* Object;
        std::vector<QuellWidgetId> Given;  // cards on the latest screen
    };
    std::vector<Provider> _providers;
};

}  // namespace banners
