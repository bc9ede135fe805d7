#include "screens/settings/SettingsEntry.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/device/Device.h"
#include "screens/settings/EntryRoles.h"
#include "services/features/NewsCounts.h"
#include "services/relayout/GlobalUIUpdateNotifier.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace screens {

using core::ProjectContext;

void SettingsEntry::Fields(engine::Visitor& visit) {
    EntrySettings::Fields(visit);
    VISIT(Url, Regions);
}

void SettingsEntries::Fields(engine::Visitor& visit) {
    VISIT(Entries, Hub, HubKeepsPane);
}

std::shared_ptr<const SettingsEntries> AllEntries() {
    return engine::Assets().Get<SettingsEntries>("screens/settings/entries");
}

std::shared_ptr<const SettingsEntry> FindEntry(std::string_view id) {
    const auto all = AllEntries();
    const auto found = std::ranges::find(all->Entries, id, &SettingsEntry::Id);
    if (found == all->Entries.end()) throw std::logic_error("no entry '" + std::string(id) + "'");
    return {all, &*found};
}

namespace {

ui::EntryLook LookOf(const SettingsEntry& entry) {
    ui::EntryLook look = entry;
    if (look.TextKey == "about_app_version") look.TextValues = {engine::Device().Version()};
    const auto region = ProjectContext::GetInstance<services::GlobalUIUpdateNotifier>()->DeviceRegionCache();
    const auto own = entry.Regions.find(engine::NameOf(region));
    if (own == entry.Regions.end()) return look;
    look.TextKey = own->second.TextKey;
    if (own->second.Icon) look.Icon = own->second.Icon;
    if (own->second.IconBackgroundColor) look.IconBackgroundColor = own->second.IconBackgroundColor;
    return look;
}

ui::EntrySettings MakeEntry(std::string_view id, int card, int place) {
    const auto entry = FindEntry(id);
    const EntryRole* role = FindRole(id);
    ui::EntrySettings made = *entry;
    made.GroupId = card;
    made.GroupOrder = place;
    made.Look = [entry] { return LookOf(*entry); };
    made.IsAvailable = [entry, isAvailable = role ? role->IsAvailable : nullptr] {
        return !LookOf(*entry).TextKey.empty() && (!isAvailable || isAvailable());
    };
    if (role && !role->News.empty()) {
        made.NewsCount = [role] {
            return ProjectContext::GetInstance<services::NewsCounts>()->Of(role->News);
        };
    }
    return made;
}

}  // namespace

std::vector<ui::EntrySettings> MakeEntries(const std::vector<CardOfEntries>& cards) {
    std::vector<ui::EntrySettings> entries;
    int card = 0;
    for (const CardOfEntries& ids : cards) {
        ++card;
        int place = 0;
        std::istringstream words(ids);
        for (std::string id; words >> id;) entries.push_back(MakeEntry(id, card, ++place));
    }
    return entries;
}

}  // namespace screens
