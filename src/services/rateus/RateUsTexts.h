#pragma once

#include "core/localization/SdfFonts.h"
#include "core/runtime/FeatureScope.h"

#include <memory>
#include <string>

namespace platform {
class ResourcesProvider;
}

namespace services {

/// Texts and fonts from the server for the rating windows, also in languages that the game doesn't have. The
/// game's own texts are used until both are loaded.
class RateUsTexts final : public engine::Tracked {
public:
    explicit RateUsTexts(platform::ResourcesProvider& resources);

    /// Texts and fonts for the FeatureScope of a window that is about to open, in the first of these
    /// languages that the texts have. Null: the window uses the game's own texts, for example because the
    /// fonts aren't on the device yet.
    std::shared_ptr<const core::FeatureContent> Content(const std::vector<std::string>& languages);

private:
    void Read(const std::string& package);
    bool Speaks(const std::string& language) const;
    /// Adds the fonts for the rating windows. Returns false if they aren't on the device yet.
    bool AddFonts(core::FeatureContent& content) const;

    platform::ResourcesProvider& _resources;
    std::shared_ptr<const core::SdfFontsSettings> _fonts;
    std::shared_ptr<const core::TextTable> _texts;  // null until they are loaded
};

}  // namespace services
