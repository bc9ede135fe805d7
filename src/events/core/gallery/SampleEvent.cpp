#include "events/core/gallery/SampleEvent.h"

#include "core/localization/TextTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/data/Paths.h"
#include "events/core/packages/EventColors.h"
#include "events/core/ui/EventLooks.h"
#include "ui/popups/SlidedPopUpVc.h"

namespace events {

namespace {

using services::PackageEntry;

const PackageEntry shared[] = {
    PackageEntry::Optional<engine::Template>("banner"),
    PackageEntry::Optional<ui::SlidedPages>("tutorial"),
    PackageEntry::Optional<EventPromo>("promo"),
    PackageEntry::Optional<engine::Template>("won"),
    PackageEntry::Optional<engine::Template>("over"),
    PackageEntry::Optional<engine::Template>("given"),
    PackageEntry::Optional<EventCard>("card"),
    PackageEntry::Optional<EventAwards>("awards"),
    PackageEntry::Optional<engine::Template>("before_win"),
};

class Folder final : public engine::AssetScope {
public:
    explicit Folder(engine::Path path) : _path(std::move(path)) {}
    bool Contains(std::string_view file) const override { return std::filesystem::exists(_path / file); }
    engine::Result<std::string> Read(std::string_view file) const override {
        return engine::Files().Read(_path / file);
    }

private:
    engine::Path _path;
};

}  // namespace

std::vector<KindSample>& KindSamples() {
    return engine::Service<std::vector<KindSample>>();
}

SampleEvent::SampleEvent(const std::string& name, std::span<const PackageEntry> own) {
    const auto folder =
        std::make_shared<Folder>(engine::Paths().Shipped.parent_path() / "content/events" / name);
    auto feature = std::make_shared<core::FeatureContent>();
    feature->Texts = engine::Assets().Find<core::TextTable>("texts", folder.get());
    if (const auto colors = engine::Assets().Find<EventColors>("colors", folder.get())) {
        colors->AddTo(*feature);
    }
    _feature = std::move(feature);
    for (const auto& entries : {std::span<const PackageEntry>(shared), own}) {
        for (const PackageEntry& entry : entries) {
            if (!folder->Contains(std::string(entry.Name) + ".xml")) continue;
            _parts[{std::string(entry.Name), entry.Type}] = entry.Load(entry.Name, *folder);
        }
    }
}

std::shared_ptr<const void> SampleEvent::Find(std::type_index type, std::string_view part) const {
    const auto found = _parts.find(std::pair(std::string(part), type));
    return found == _parts.end() ? nullptr : found->second;
}

}  // namespace events
