#pragma once

#include "engine/scene/Template.h"
#include "ui/kit/EntryRow.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ui {

/// One entry of a card: a record in a template. Code finds the entry by its id.
struct EntrySettings : EntryLook {
    std::string Id;                               // empty: the id is the text key
    std::shared_ptr<const engine::Template> Row;  // such as kit/switch_row; null: kit/link_row
    /// Entries with the same group are on one card, in this order. 0: the entry has its own card.
    int GroupId = 0;
    int GroupOrder = 0;
    /// An entry with a height and without a text is only free room of this height. Between cards the usual
    /// distance is added. On a card the free room separates two rows.
    float Height = 0;
    void Fields(engine::Visitor& visit);
    bool IsSpace() const { return Height > 0 && TextKey.empty(); }
    /// The entry's id, which is also the name of its node.
    const std::string& Name() const { return Id.empty() ? TextKey : Id; }

    // The functions below are called each time the cards are updated.
    std::function<bool()> IsAvailable;  // whether the entry is shown; empty: always
    std::function<int()> NewsCount;     // the number on its badge, as in EntryRow::SetBadge
    std::function<EntryLook()> Look;    // the entry's present look; empty: the look in its record
};

/// Builds cards with rows from the records of entries. Every kit/page has one of these components:
///   <EntryCards><entries>
///     <item id="sound" row="kit/switch_row" icon="icons/sound.svg" iconBackgroundColor="#2E6FD0"
///           textKey="settings_sound" groupId="1"/>
///   </entries></EntryCards>
class EntryCards final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Raised with the id of the tapped entry. A switch has its new value already.
    engine::Event<const std::string&> Tapped;

    /// Replaces all entries.
    void SetEntries(std::vector<EntrySettings> entries);
    /// Updates which entries are shown, and their badges. A card without entries is hidden.
    void Update();
    /// Shows or hides an entry from now on, whatever its `IsAvailable` says. Returns false if there is none
    /// with this id.
    bool SetItemActive(std::string_view id, bool isActive);
    /// The row of an entry. Throws if there is none with this id.
    EntryRow& Row(std::string_view id);

    void OnCreate() override { Build(); }

private:
    struct Entry {
        EntrySettings Settings;
        engine::Ref<engine::Node> Node;
        engine::Ref<EntryRow> Row;  // null: the entry is free room
    };
    struct Card {
        int GroupId;
        engine::Ref<engine::Node> Node;
        std::vector<Entry> Entries;  // sorted by their order
    };
    void Build();
    Entry* Find(std::string_view id);
    Card& CardOf(int groupId);
    void Add(const EntrySettings& settings);
    static void Update(const Card& card);

    std::vector<EntrySettings> _entries;  // entries whose rows must still be built
    engine::Ref<engine::Node> _parent;    // the parent of the cards
    std::shared_ptr<const engine::Template> _card, _defaultRow;
    std::vector<Card> _cards;
};

}  // namespace ui
