#pragma once

#include "engine/assets/Pack.h"
#include "events/core/life/EventType.h"
#include "events/core/packages/EventPackages.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace events {

/// All files that the packages of a kind have: those that each event has, then the kind's own.
std::vector<EventPart> PartsOf(const EventTypeInfo& kind);

/// What an event's packages bring, read by the table of its kind.
class PackageContent final : public EventContent {
public:
    /// `name` tells its sounds from those of other events.
    PackageContent(const EventTypeInfo& kind, std::string name);

    /// Puts a package to use, in place of an earlier one of its type. The fault says what is missing; then
    /// everything stays as it was.
    engine::Result<void> Take(EventPackageType type, std::shared_ptr<const engine::Pack> package);
    const std::shared_ptr<const core::FeatureContent>& Feature() const override { return _feature; }
    /// What may be missing and can't be used, so the game does without it: for whoever writes the event.
    std::vector<std::string> LeftOut() const;

protected:
    std::shared_ptr<const void> Find(std::type_index type, std::string_view part) const override;

private:
    struct Opened {
        std::map<std::string, std::string, std::less<>> Paths;  // as the root entry says
        std::unique_ptr<services::FeaturePackage> Files;
        std::shared_ptr<const core::TextTable> Texts;  // of a package that has only them
        std::string FaultOfWindows;                    // then those of the game serve
    };
    engine::Result<Opened> Open(EventPackageType type, std::shared_ptr<const engine::Pack> package) const;
    void CheckWindows(Opened& opened) const;
    void Join();

    const EventTypeInfo& _kind;
    std::string _name;
    std::map<EventPackageType, Opened> _opened;
    std::shared_ptr<const core::FeatureContent> _feature;
};

}  // namespace events
