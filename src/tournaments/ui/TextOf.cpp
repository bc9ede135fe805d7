#include "tournaments/ui/TextOf.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"

namespace tournaments {

engine::TextKey TextOf(const StandingsState& tournament, const engine::TextKey& key) {
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    const engine::TextKey own = key + "_" + tournament.Name;
    const auto& brought = tournament.Look.Content ? tournament.Look.Content->Texts : nullptr;
    const bool isBrought = brought && brought->Find(own, texts.GetLanguage().Code);
    return isBrought || !texts.GetValueByKey(own, {}, true).empty() ? own : key;
}

}  // namespace tournaments
