#pragma once

#include "engine/assets/Pack.h"
#include "events/core/life/EventType.h"
#include "events/core/packages/EventPackages.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace events {

/// All files that packages of this kind may contain: first those of all kinds, then its own.
std::vector<EventPart> PartsOf(const EventTypeInfo& kind);

/// Reads an event's packages with the table of its kind.
class PackageContent final : public EventContent {
public:
    /// `name` is a part of the ids of the event's sounds, so that they differ from those of other events.
    /// `click` is a sound of the game that replaces the event's own click. Empty: the event has its own.
    PackageContent(const EventTypeInfo& kind, std::string name, std::string click = {});

    /// Uses a package instead of the earlier one of its type. If something is missing, nothing changes, and
    /// the fault names it.
    engine::Result<void> Take(EventPackageType type, std::shared_ptr<const engine::Pack> package);
    bool IsOn(std::string_view setting) const override;
    std::shared_ptr<const engine::Pack> Files(EventPackageType type) const override;
    const std::shared_ptr<const core::FeatureContent>& Feature() const override { return _feature; }
    /// Optional files that can't be used, so the game ignores them. For authors of events.
    std::vector<std::string> LeftOut() const;

protected:
    std::shared_ptr<const void> Find(std::type_index type, std::string_view part) const override;

private:
    struct Opened {
        // The attributes of the package's root entry: the paths of its files by name, and its settings.
        std::map<std::string, std::string, std::less<>> Paths;
        std::unique_ptr<services::FeaturePackage> Files;
        std::shared_ptr<const engine::Pack> All;
        std::shared_ptr<const core::TextTable> Texts;  // of this package alone
        std::string FaultOfWindows;                    // why its windows can't be used; empty: they can
    };
    engine::Result<Opened> Open(EventPackageType type, std::shared_ptr<const engine::Pack> package) const;
    void CheckWindows(Opened& opened) const;
    void Join();

    const EventTypeInfo& _kind;
    std::string _name, _click;
    std::map<EventPackageType, Opened> _opened;
    std::shared_ptr<const core::FeatureContent> _feature;
};

}  // namespace events
