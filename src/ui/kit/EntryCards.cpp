#include "ui/kit/EntryCards.h"

#include "engine/assets/Assets.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace ui {

void EntrySettings::Fields(EntrySettings& self, engine::Visitor& visit) {
    EntryLook::Fields(self, visit);
    visit("id", self.Id);
    visit("row", self.Row);
    visit("groupId", self.GroupId);
    visit("groupOrder", self.GroupOrder);
}

void EntryCards::Fields(EntryCards& self, engine::Visitor& visit) {
    visit("entries", self._entries);
    visit("parent", self._parent);
    visit("card", self._card);
    visit("defaultRow", self._defaultRow);
}

void EntryCards::SetEntries(std::vector<EntrySettings> entries) {
    for (const Card& card : std::exchange(_cards, {})) {
        if (card.Node) engine::Destroy(*card.Node);
    }
    _entries = std::move(entries);
    Build();
}

void EntryCards::Build() {
    if (_entries.empty()) return;
    for (const EntrySettings& settings : std::exchange(_entries, {})) Add(settings);
    Update();
}

EntryCards::Card& EntryCards::CardOf(int groupId) {
    const auto same = std::find_if(_cards.begin(), _cards.end(), [groupId](const Card& card) {
        return groupId > 0 && card.GroupId == groupId;
    });
    if (same != _cards.end()) return *same;
    return _cards.emplace_back(Card{groupId, engine::Instantiate(*_card, _parent.Get()), {}});
}

void EntryCards::Add(const EntrySettings& settings) {
    Card& card = CardOf(settings.GroupId);
    const auto place = std::find_if(card.Entries.begin(), card.Entries.end(), [&](const Entry& other) {
        return other.Settings.GroupOrder > settings.GroupOrder;
    });
    engine::Node& node = engine::Instantiate(settings.Row ? *settings.Row : *_defaultRow, card.Node.Get());
    node.Name = settings.Name();
    node.SetIndex(static_cast<int>(place - card.Entries.begin()));
    EntryRow& row = *node.Get<EntryRow>();
    row.SetLook(settings);
    row.OnClick.Add(*this, [this, id = node.Name] { Tapped.Raise(id); });
    card.Entries.insert(place, {settings, row});
}

void EntryCards::Update() {
    for (const Card& card : _cards) {
        bool isEmpty = true;
        for (const auto& [settings, row] : card.Entries) {
            const bool isShown = !settings.IsAvailable || settings.IsAvailable();
            row->GetNode().SetActive(isShown);
            if (settings.NewsCount) row->SetBadge(settings.NewsCount());
            if (settings.Look) row->SetLook(settings.Look());
            isEmpty = isEmpty && !isShown;
        }
        card.Node->SetActive(!isEmpty);
    }
}

EntryRow& EntryCards::Row(std::string_view id) {
    Build();
    for (const Card& card : _cards) {
        for (const auto& [settings, row] : card.Entries) {
            if (row->GetNode().Name == id) return *row;
        }
    }
    throw std::logic_error("no entry '" + std::string(id) + "'");
}

}  // namespace ui
