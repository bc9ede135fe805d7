#include "services/popups/PopUpSources.h"

namespace services {

void PopUpSources::Register(IPopUpSource& source, int turn) {
    _sources.emplace(turn, &source);
}

void PopUpSources::Unregister(IPopUpSource& source) {
    std::erase_if(_sources, [&](const auto& entry) { return entry.second == &source; });
    Withdrawn.Raise(source);
}

std::vector<IPopUpSource*> PopUpSources::InTurn() const {
    std::vector<IPopUpSource*> sources;
    for (const auto& [turn, source] : _sources) sources.push_back(source);
    return sources;
}

}  // namespace services
