#include "services/winwidgets/WinScreenWidgetsProvidersRegistry.h"

#include <algorithm>
#include <iterator>

namespace services {

void WinScreenWidgetsProvidersRegistry::Register(IWidgetsProvider& provider) {
    if (_isUnloaded) return;
    provider.TerminationRequest.Add(
        *this, [this](const QuellWidgetId& widget) { TerminationRequest.Raise(widget); });
    _providers.push_back(&provider);
}

void WinScreenWidgetsProvidersRegistry::Unregister(IWidgetsProvider& provider) {
    if (std::erase(_providers, &provider) > 0) provider.TerminationRequest.RemoveAll(*this);
}

std::vector<WidgetData> WinScreenWidgetsProvidersRegistry::GetWinScreenWidgetsList(
    gameplay::GameMode mode) const {
    std::vector<WidgetData> all;
    for (IWidgetsProvider* provider : _providers)
        std::ranges::move(provider->GetWidgetsData(mode), std::back_inserter(all));
    std::ranges::stable_sort(all, {}, &WidgetData::Priority);
    return all;
}

void WinScreenWidgetsProvidersRegistry::Unload() {
    _isUnloaded = true;
    _providers.clear();
}

}  // namespace services
