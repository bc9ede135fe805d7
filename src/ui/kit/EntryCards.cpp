#include "ui/kit/EntryCards.h"

#include "engine/assets/Assets.h"
#include "engine/layout/LayoutElement.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace ui {

namespace {

engine::Node& AddSpace(engine::Node& parent, float height) {
    engine::Node& space = parent.Add("space");
    space.Add<engine::LayoutElement>().Min.Y = height;
    return space;
}

}  // namespace

void EntrySettings::Fields(engine::Visitor& visit) {
    EntryLook::Fields(visit);
    VISIT(Id, Row, GroupId, GroupOrder, Height);
}

void EntryCards::Fields(engine::Visitor& visit) {
    VISIT(_entries, _parent, _card, _defaultRow);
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
    const auto same = std::ranges::find_if(
        _cards, [groupId](const Card& card) { return groupId > 0 && card.GroupId == groupId; });
    if (same != _cards.end()) return *same;
    return _cards.emplace_back(Card{groupId, engine::Instantiate(*_card, _parent.Get()), {}});
}

void EntryCards::Add(const EntrySettings& settings) {
    if (settings.IsSpace() && settings.GroupId <= 0) {
        engine::Node& space = AddSpace(*_parent, settings.Height);
        _cards.push_back({0, space, {{settings, space, {}}}});
        return;
    }
    Card& card = CardOf(settings.GroupId);
    const auto place = std::ranges::find_if(
        card.Entries, [&](const Entry& other) { return other.Settings.GroupOrder > settings.GroupOrder; });
    const engine::Template& original = settings.Row ? *settings.Row : *_defaultRow;
    engine::Node& node = settings.IsSpace() ? AddSpace(*card.Node, settings.Height)
                                            : engine::Instantiate(original, card.Node.Get());
    node.SetIndex(static_cast<int>(place - card.Entries.begin()));
    auto* row = node.Get<EntryRow>();
    card.Entries.insert(place, {settings, node, row});
    if (!row) return;
    node.Name = settings.Name();
    row->SetLook(settings);
    row->OnClick.Add(*this, [this, id = node.Name] { Tapped.Raise(id); });
}

void EntryCards::Update() {
    for (const Card& card : _cards) Update(card);
}

void EntryCards::Update(const Card& card) {
    bool isEmpty = true;
    engine::Node* space = nullptr;  // free room below a row; it is shown if another row follows
    for (const auto& [settings, node, row] : card.Entries) {
        const bool isAvailable = !settings.IsAvailable || settings.IsAvailable();
        if (!row && node != card.Node) {
            node->SetActive(false);
            if (isAvailable && !isEmpty && !space) space = node.Get();
            continue;
        }
        node->SetActive(isAvailable);
        if (row && settings.NewsCount) row->SetBadge(settings.NewsCount());
        if (row && settings.Look) row->SetLook(settings.Look());
        if (!isAvailable) continue;
        if (space) std::exchange(space, nullptr)->SetActive(true);
        isEmpty = false;
    }
    card.Node->SetActive(!isEmpty);
}

EntryCards::Entry* EntryCards::Find(std::string_view id) {
    Build();
    for (Card& card : _cards) {
        for (Entry& entry : card.Entries) {
            if (entry.Row && entry.Node->Name == id) return &entry;
        }
    }
    return nullptr;
}

bool EntryCards::SetItemActive(std::string_view id, bool isActive) {
    Entry* entry = Find(id);
    if (!entry) return false;
    entry->Settings.IsAvailable = [isActive] { return isActive; };
    Update();
    return true;
}

EntryRow& EntryCards::Row(std::string_view id) {
    if (const Entry* entry = Find(id)) return *entry->Row;
    throw std::logic_error("no entry '" + std::string(id) + "'");
}

}  // namespace ui
