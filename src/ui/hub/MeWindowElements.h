#pragma once

#include "engine/assets/Assets.h"
#include "engine/base/Math.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ui {

/// An entry of the Me hub. How it looks is a record in the assets; what it does, the game adds in code.
struct MeWindowElementSettingsBase {
    std::shared_ptr<const engine::Template> ControlTemplate;  // hub/entry, hub/big_entry
    std::shared_ptr<const engine::Sprite> Sprite;
    engine::Color SpriteBackColor;
    std::string LocalizationKeyTitle, LocalizationKeySubtitle;
    /// Entries of one group share a card, with lines between them, in this order. 0: a card of its own.
    int GroupId = 0;
    int GroupOrder = 0;
    std::string LocalizationKeyContentTitle;  // above its pane
    static void Fields(MeWindowElementSettingsBase& self, engine::Visitor& visit);

    std::function<void()> PressActionDefault;
    std::function<void()> PressActionContentBack;      // phones: its pane is left
    std::function<bool()> GetControlAvailabilityFunc;  // asked at each update; none: always there
    /// The pane, whose root has an AbstractWindowContent. None: a tap does nothing else.
    std::function<std::shared_ptr<const engine::Template>()> GetContentTemplateFunc;
    std::any ContentSettings;  // for the pane
};

struct MeWindowElementsSettings {
    using Element = std::shared_ptr<const MeWindowElementSettingsBase>;
    std::vector<Element> ElementsList;
    Element DefaultElement;  // whose pane tablets show at first
};

}  // namespace ui
