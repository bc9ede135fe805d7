#pragma once

#include "events/core/ui/EventFace.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace events {

/// What stands for a kind in the gallery of all events. Each kind adds its own in RegisterTypes.
struct KindSample {
    const EventTypeInfo* Kind;
    std::string Event;  // its folder in content/events
};
std::vector<KindSample>& KindSamples();

/// An event read from where its author writes it, `content/events/NAME`, with neither packages nor server:
/// for galleries.
class SampleEvent final : public EventContent {
public:
    SampleEvent(const EventTypeInfo& kind, const std::string& name);

    const std::shared_ptr<const core::FeatureContent>& Feature() const override { return _feature; }
    /// In place of what its author wrote.
    template <class T>
    void Replace(const std::string& part, T value) {
        _parts[{part, typeid(T)}] = std::make_shared<const T>(std::move(value));
    }

protected:
    std::shared_ptr<const void> Find(std::type_index type, std::string_view part) const override;

private:
    std::shared_ptr<const core::FeatureContent> _feature;
    std::map<std::pair<std::string, std::type_index>, std::shared_ptr<const void>, std::less<>> _parts;
};

}  // namespace events
