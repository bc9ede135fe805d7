#include "services/winwidgets/WinScreenWidgetsProvidersRegistry.h"

#include <algorithm>
#include <iterator>

namespace services {

void WinScreenWidgetsProvidersRegistry::Register(std::unique_ptr<IWidgetsProvider> provider) {
    if (_isUnloaded) return;
    provider->TerminationRequest.Add(
        *this, [this](const QuellWidgetId& widget) { TerminationRequest.Raise(widget); });
    _providers.push_back(std::move(provider));
}

std::vector<WidgetData> WinScreenWidgetsProvidersRegistry::GetWinScreenWidgetsList(
    gameplay::GameMode mode) const {
    std::vector<WidgetData> all;
    for (const auto& provider : _providers)
        std::ranges::move(provider->GetWidgetsData(mode), std::back_inserter(all));
    std::ranges::stable_sort(all, {}, &WidgetData::Priority);
    return all;
}

void WinScreenWidgetsProvidersRegistry::Unload() {
    _isUnloaded = true;
    _providers.clear();
}

}  // namespace services
