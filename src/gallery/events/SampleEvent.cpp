#include "gallery/events/SampleEvent.h"

#include "core/localization/TextTable.h"
#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "events/core/packages/EventColors.h"
#include "events/map/MapEvent.h"
#include "events/postcard/PostcardEvent.h"
#include "events/preparation/PreparationEvent.h"

namespace gallery {

namespace {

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

/// The event's texts, and those of popups about pictures for the player, which no event here has.
std::shared_ptr<const core::TextTable> TextsOf(const events::EventTypeInfo& kind, const Folder& event) {
    const auto own = engine::Assets().Find<core::TextTable>("texts", &event);
    if (!own) return nullptr;
    core::TextTable::Texts more;
    for (const auto& [key, text] : engine::Assets().Get<core::TextTable>("gallery/avatar_texts")->All())
        more.emplace(std::string(kind.TextPrefix) + key, text);
    auto all = std::make_shared<core::TextTable>(*own);
    all->Put(std::move(more));
    return all;
}

}  // namespace

const std::vector<KindSample>& KindSamples() {
    static const std::vector<KindSample> samples{{&events::map::MapInfo(), "lantern_road"},
        {&events::postcard::PostcardInfo(), "sea_mail"},
        {&events::preparation::PreparationInfo(), "garden_party"}};
    return samples;
}

SampleEvent::SampleEvent(const events::EventTypeInfo& kind, const std::string& name) {
    const auto folder =
        std::make_shared<Folder>(engine::Paths().Shipped.parent_path() / "content/events" / name);
    auto feature = std::make_shared<core::FeatureContent>();
    feature->Texts = TextsOf(kind, *folder);
    if (const auto colors = engine::Assets().Find<events::EventColors>("colors", folder.get())) {
        colors->AddTo(*feature);
    }
    _feature = std::move(feature);
    for (const events::EventPart& part : kind.Parts) {
        if (!folder->Contains(std::string(part.Name) + ".xml")) continue;
        _parts[{std::string(part.Name), part.Entry.Type}] = part.Entry.Load(part.Name, *folder);
    }
}

std::shared_ptr<const void> SampleEvent::Find(std::type_index type, std::string_view part) const {
    const auto found = _parts.find(std::pair(std::string(part), type));
    return found == _parts.end() ? nullptr : found->second;
}

}  // namespace gallery
