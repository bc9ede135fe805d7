#pragma once

#include "events/core/ui/EventFace.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace gallery {

/// All kinds of events, each with the event that represents it in the gallery.
struct KindSample {
    const events::EventTypeInfo* Kind;
    std::string Event;  // its folder in content/events
};
const std::vector<KindSample>& KindSamples();

/// An event that is read directly from `content/events/NAME`, without packages or a server: for galleries.
class SampleEvent final : public events::EventContent {
public:
    SampleEvent(const events::EventTypeInfo& kind, const std::string& name);

    const std::shared_ptr<const core::FeatureContent>& Feature() const override { return _feature; }
    /// Gives the event this value, in place of the content of its file `part`.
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

}  // namespace gallery
