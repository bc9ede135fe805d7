#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"

#include <algorithm>
#include <utility>

namespace banners {

void WinScreenWidgetsProvidersRegistry::Register(IWidgetsProvider& provider) {
    provider.TerminationRequest.Add(
        *this, [this](const QuellWidgetId& card) { TerminationRequest.Raise(card); });
    _providers.push_back({&provider, {}});
}

void WinScreenWidgetsProvidersRegistry::Unregister(IWidgetsProvider& provider) {
    const auto found = std::ranges::find(_providers, &provider, &Provider::Object);
    if (found == _providers.end()) return;
    provider.TerminationRequest.RemoveAll(*this);
    const std::vector<QuellWidgetId> given = std::move(found->Given);
    _providers.erase(found);
    for (const QuellWidgetId& card : given) TerminationRequest.Raise(card);
}

std::vector<WidgetData> WinScreenWidgetsProvidersRegistry::GetWinScreenWidgetsList(gameplay::GameMode mode) {
    std::vector<WidgetData> all;
    for (Provider& provider : _providers) {
        provider.Given.clear();
        for (WidgetData& card : provider.Object->GetWidgetsData(mode)) {
            provider.Given.push_back(card.Id);
            all.push_back(std::move(card));
        }
    }
    std::ranges::stable_sort(all, {}, &WidgetData::Priority);
    return all;
}

}  // namespace banners
