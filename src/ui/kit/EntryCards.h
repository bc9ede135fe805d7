#pragma once

#include "engine/scene/Template.h"
#include "ui/kit/EntryRow.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ui {

/// One entry: a record in a template. Code speaks of it by its id.
struct EntrySettings : EntryLook {
    std::string Id;                               // none: its text key
    std::shared_ptr<const engine::Template> Row;  // kit/switch_row …; none: kit/link_row
    /// Entries of one group share a card, in this order. 0: a card of its own.
    int GroupId = 0;
    int GroupOrder = 0;
    /// With it, an entry without a text is only free room of this height: between cards, besides their usual
    /// distance; in a card wherever it parts two rows.
    float Height = 0;
    void Fields(engine::Visitor& visit);
    bool IsSpace() const { return Height > 0 && TextKey.empty(); }
    const std::string& Name() const { return Id.empty() ? TextKey : Id; }  // of its node, too

    // Asked at each update.
    std::function<bool()> IsAvailable;  // none: always there
    std::function<int()> NewsCount;     // for its badge, as in EntryRow::SetBadge
    std::function<EntryLook()> Look;    // none: as its record says
};

/// Cards of entries from records, one below the other, with a line between two rows. Every kit/page has one:
///   <EntryCards><entries>
///     <item id="sound" row="kit/switch_row" icon="icons/sound.svg" iconBackgroundColor="#2E6FD0"
///           textKey="settings_sound" groupId="1"/>
///   </entries></EntryCards>
class EntryCards final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// The id of the entry that was tapped. Its switch has the new value already.
    engine::Event<const std::string&> Tapped;

    /// In place of those it has.
    void SetEntries(std::vector<EntrySettings> entries);
    /// Asks which entries are there and what is new in them. A card without entries goes.
    void Update();
    /// By its id; throws when there is none.
    EntryRow& Row(std::string_view id);

    void OnCreate() override { Build(); }

private:
    struct Entry {
        EntrySettings Settings;
        engine::Ref<engine::Node> Node;
        engine::Ref<EntryRow> Row;  // none: free room
    };
    struct Card {
        int GroupId;
        engine::Ref<engine::Node> Node;
        std::vector<Entry> Entries;  // by their order
    };
    void Build();
    Card& CardOf(int groupId);
    void Add(const EntrySettings& settings);
    static void Update(const Card& card);

    std::vector<EntrySettings> _entries;  // not built yet
    engine::Ref<engine::Node> _parent;    // of the cards
    std::shared_ptr<const engine::Template> _card, _defaultRow;
    std::vector<Card> _cards;
};

}  // namespace ui
