#include "banners/cards/CardList.h"

#include "core/runtime/CoreDeviceOrientationManager.h"
#include "engine/layout/LayoutPass.h"
#include "engine/tween/Targets.h"
#include "services/scenes/GlobalFade.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace banners {

namespace {

// Times of the cards' animations, in seconds.
constexpr float BetweenCards = 0.1f;
constexpr float BeforeMovements = 0.2f;
constexpr float ScrollTime = 1;

}  // namespace

void CardList::Fields(engine::Visitor& visit) {
    VISIT(_scroll, _list, _instead, _card);
}

void CardList::Fill(std::vector<WidgetData> cards) {
    _reveal.Stop();
    _moving = std::make_shared<int>();
    for (const auto& card : std::exchange(_cards, {})) {
        if (card) engine::Destroy(card->GetNode());
    }
    for (WidgetData& data : cards) {
        engine::Node& node = engine::Instantiate(data.Card ? *data.Card : *_card, _list.Get());
        node.Name = StringLogValue(data.Id);
        Card& card = *node.Get<Card>();
        const bool isFilled = engine::Guarded("card", [&] { card.Initialize(std::move(data)); });
        if (isFilled && card.IsWorthShowing()) {
            _cards.emplace_back(card);
        } else {
            engine::Destroy(node);
        }
    }
    Number();
    GetNode().SetActive(!_cards.empty());
    if (_instead) _instead->SetActive(_cards.empty());
    _scroll->SetEnabled(_cards.empty());
}

void CardList::Number() {
    int position = 0;
    for (const auto& card : _cards) {
        if (card) card->SetPosition(++position);
    }
}

float CardList::Room() const {
    float room = 0;
    if (!GetNode().Active()) return room;
    for (const auto& node : _list->Children()) room = std::max(room, node->Get<Card>()->Room());
    return room;
}

void CardList::Reveal() {
    _reveal = engine::Run(*this, [this] { return RevealAll(); });
}

void CardList::ShowWidgets() {
    if (_reveal.Running()) return;
    for (const auto& card : std::vector(_cards)) {
        if (card) card->Show();
    }
    _scroll->SetEnabled(true);
}

engine::Routine CardList::RevealAll() {
    std::optional<core::KeptOrientation> orientation;
    if (KeepsOrientation) orientation.emplace();
    const std::vector<engine::Ref<Card>> cards = _cards;
    // Whether the card is still in the list. A removed card still exists while it fades out.
    const auto stays = [this](const engine::Ref<Card>& card) {
        return card && std::ranges::find(_cards, card) != _cards.end();
    };
    const auto isFree = [this] { return *_moving == 0 && _isOnTop && !services::IsScreenBeingLeft(); };
    for (const auto& card : cards) {
        if (!stays(card)) continue;
        card->Come();
        CardContent* content = card->Content();
        const bool isShared = content && content->AnimationType() == WidgetAnimationType::Shared;
        if (isShared && content->HasAnimation()) Play(card);
        co_await engine::Seconds(BetweenCards);
    }
    co_await engine::Seconds(BeforeMovements);
    for (const auto& card : cards) {
        co_await engine::Until(isFree);
        if (!stays(card) || !card->Content() || !card->Content()->HasAnimation()) continue;
        if (card->Content()->AnimationType() == WidgetAnimationType::Shared) continue;
        if (card->Content()->IsNeedFocusForAnimation()) {
            ScrollTo(*card);
            co_await engine::Seconds(ScrollTime);
            co_await engine::Until(isFree);
        }
        if (stays(card)) Play(card);
    }
    co_await engine::Until(isFree);
    _scroll->SetEnabled(true);
}

void CardList::Play(const engine::Ref<Card>& card) {
    ++*_moving;
    // A card that is deleted during its animation counts as finished, too.
    card->Content()->LaunchAnimation(ui::SureCompletion([moving = _moving] { --*moving; }));
}

// Scrolls until the card is in the middle of the view.
void CardList::ScrollTo(const Card& card) {
    const float middle = engine::GetVerticalNormalizedPositionOnElement(*_scroll, card.Face());
    engine::ScrollY(*_scroll, middle, ScrollTime).Ease(ui::DefaultCurve);
}

void CardList::SetIsOnTop(bool isOnTop) {
    _isOnTop = isOnTop;
    if (!isOnTop) return;
    for (const auto& card : std::vector(_cards)) {
        if (card && card->Content()) card->Content()->OnScreenShow();
    }
}

void CardList::Remove(const QuellWidgetId& id) {
    for (const auto& card : std::vector(_cards)) {
        if (!card) continue;
        const bool isEmptied =
            card->Content() && card->Content()->OnWidgetTerminationRequest(id) && !card->IsWorthShowing();
        if (card->Id() != id && !isEmptied) continue;
        std::erase(_cards, card);
        card->SetPosition(-1);
        card->Leave();
    }
    Number();
}

}  // namespace banners
