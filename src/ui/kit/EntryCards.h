#pragma once

#include "engine/scene/Template.h"
#include "ui/kit/EntryRow.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ui {

/// One entry: a record in a template. Code speaks of it by its id.
struct EntrySettings : EntryLook {
    std::string Id;
    std::shared_ptr<const engine::Template> Row;  // none: kit/link_row
    /// Entries of one group share a card, in this order. 0: a card of its own.
    int GroupId = 0;
    int GroupOrder = 0;
    static void Fields(EntrySettings& self, engine::Visitor& visit);

    std::function<bool()> IsAvailable;  // asked at each update; none: always there
};

/// Rows in cards, one below the other, from records. Every kit/page has one:
///   <EntryCards><entries>
///     <item id="sound" row="kit/switch_row" icon="icons/sound.svg" iconBackgroundColor="#2E6FD0"
///           textKey="settings_sound" groupId="1"/>
///   </entries></EntryCards>
class EntryCards final : public engine::Component {
public:
    static void Fields(EntryCards& self, engine::Visitor& visit);

    /// The id of the entry that was tapped; its switch has the new value already.
    engine::Event<const std::string&> Tapped;

    /// In place of those it has.
    void SetEntries(std::vector<EntrySettings> entries);
    /// By its id; throws when there is none.
    EntryRow& Row(const std::string& id) const;
    void SetIsShown(const std::string& id, bool isShown);
    /// Asks each entry whether it is available.
    void UpdateAvailability();

    void OnCreate() override;

private:
    std::vector<EntrySettings> _entries;
    engine::Ref<engine::Node> _parent;  // of the cards
    std::shared_ptr<const engine::Template> _card;
};

}  // namespace ui
