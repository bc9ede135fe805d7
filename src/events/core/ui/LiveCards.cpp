#include "events/core/ui/LiveCards.h"

#include "events/core/api/EventsController.h"
#include "events/core/reports/EventReports.h"
#include "events/core/ui/EventCards.h"

#include <algorithm>
#include <utility>

namespace events {

std::vector<banners::WidgetData> LiveCards::GetWidgetsData(gameplay::GameMode mode) {
    std::vector<banners::WidgetData> cards;
    for (const auto& each : _events.Events()) {
        LiveEvent* event = each.Get();
        if (!event || _events.IsHidden(event->Info()) || !event->CanShowFullUi()) continue;
        // Nobody is invited to an event that opens later, or whose time is over: a popup in the menu says so.
        if (event->Locked() || event->FinishReason() == FinishReason::Timeout) continue;
        if (event->Progress().MayShowCard()) AddCard(*event, mode, cards);
    }
    return cards;
}

void LiveCards::AddCard(
    LiveEvent& event, gameplay::GameMode mode, std::vector<banners::WidgetData>& cards) const {
    const std::vector<banners::CardRule>& rules = _events.CardRulesOf(event.Info());
    const auto levels = static_cast<std::int32_t>(event.Progress().LevelMode());
    const auto rule = std::ranges::find(rules, levels, &banners::CardRule::SetupMode);
    if (rule == rules.end()) return;
    const auto type = rule->GetWidgetType(mode, event.Progress().Position().LevelsWon > 0);
    if (type == banners::WidgetType::None) return;

    const auto position = std::make_shared<int>(0);
    const auto open = [this, ref = engine::Ref<LiveEvent>(event), type, position] {
        if (!ref) return;
        ReportCard(*ref, engine::NameOf(type), *position, "open");
        _open(*ref);
    };
    std::optional<banners::WidgetData> card;
    if (type == banners::WidgetType::Progress) card = event.Progress().MakeProgressCard(open);
    if (type == banners::WidgetType::Promo) card = MakePromoCard(EventFace::Of(event), open);
    if (!card || !card->Content) return;
    card->Priority = event.Settings().CardPriority;
    card->Position = position;
    card->Shown = [shown = std::move(card->Shown), ref = engine::Ref<LiveEvent>(event), type, position] {
        if (shown) shown();
        if (ref) ReportCard(*ref, engine::NameOf(type), *position);
    };
    cards.push_back(std::move(*card));
}

}  // namespace events
