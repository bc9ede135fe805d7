#pragma once

#include "banners/cards/WidgetData.h"
#include "gameplay/modes/GameMode.h"

#include <vector>

namespace banners {

/// The cards of one feature. Handed over by `Feature::AddTo<WinScreenWidgetsProvidersRegistry>(cards)`.
class IWidgetsProvider : public engine::Tracked {
public:
    /// Called for each screen after a level; none is a good answer. See CardRule.
    virtual std::vector<WidgetData> GetWidgetsData(gameplay::GameMode mode) = 0;
    /// That card has no sense any more, such as when its event ends. One that is shown goes at once.
    engine::Event<const QuellWidgetId&> TerminationRequest;
};

/// Through which features put cards on the screen after a level.
class WinScreenWidgetsProvidersRegistry final : public engine::Tracked {
public:
    void Register(IWidgetsProvider& provider);
    /// Cards that are shown go, too.
    void Unregister(IWidgetsProvider& provider);

    /// By priority; equal ones in the order of their features.
    std::vector<WidgetData> GetWinScreenWidgetsList(gameplay::GameMode mode);
    /// Nobody remembers it for a later screen.
    engine::Event<const QuellWidgetId&> TerminationRequest;

private:
    struct Provider {
        IWidgetsProvider* Object;
        std::vector<QuellWidgetId> Given;  // for the latest screen
    };
    std::vector<Provider> _providers;
};

}  // namespace banners
