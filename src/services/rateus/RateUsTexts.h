#pragma once

#include "core/localization/SdfFonts.h"
#include "core/runtime/FeatureScope.h"

#include <memory>
#include <string>

namespace platform {
class ResourcesProvider;
}

namespace services {

/// Words and fonts for the rating windows that come from the server, also in languages that the game doesn't
/// speak. The game's own serve until both are there.
class RateUsTexts final : public engine::Tracked {
public:
    explicit RateUsTexts(platform::ResourcesProvider& resources);

    /// For the FeatureScope of a window that is about to open, in the first of these languages that has words
    /// and fonts. None: the game's own.
    std::shared_ptr<const core::FeatureContent> Content(const std::vector<std::string>& languages);

private:
    void Read(const std::string& package);
    bool Speaks(const std::string& language) const;
    /// False while the fonts aren't on the device.
    bool AddFonts(core::FeatureContent& content) const;

    platform::ResourcesProvider& _resources;
    std::shared_ptr<const core::SdfFontsSettings> _fonts;
    std::shared_ptr<const core::TextTable> _texts;  // none until they have come
};

}  // namespace services
