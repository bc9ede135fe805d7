#pragma once

#include "screens/settings/SettingsEntry.h"
#include "ui/windows/AbstractWindowContent.h"

#include <string>
#include <vector>

namespace screens {

/// Fills the `EntryCards` on the same node with rows, and does what these rows are for. Each part of `cards`
/// is a card:
///   <SettingsCards cards="settings; help messages about"/>
/// On the root of a pane, this component also names the pane for analytics: screenId="about".
class SettingsCards final : public ui::AbstractWindowContent {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;
    void OnEnable() override;

private:
    void Tap(const std::string& entry);

    std::vector<CardOfEntries> _cards;
    std::string _screenId;               // the name of a pane in analytics; a page has its own name
    std::vector<std::string> _switches;  // the ids of the rows with a switch
};

}  // namespace screens
