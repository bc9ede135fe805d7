#pragma once

#include "ui/windows/AbstractWindowContent.h"

#include <string>
#include <vector>

namespace screens {

/// Fills the cards beside it and does what their rows are for. Each part is a card:
///   <SettingsCards cards="settings; help messages about"/>
/// On a pane's root it is the pane, too.
class SettingsCards final : public ui::AbstractWindowContent {
public:
    static void Fields(SettingsCards& self, engine::Visitor& visit);

    void OnCreate() override;
    void OnEnable() override;

private:
    void Tap(const std::string& entry);

    std::vector<std::string> _cards;
    std::vector<std::string> _switches;  // their rows
};

}  // namespace screens
