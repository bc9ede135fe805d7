#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"
#include "engine/run/Routine.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

/// The player's group in each running A/B test. The service is initialised when the first groups arrive.
/// Earlier requests throw QuellInitializationException.
class IQuellAbController {
public:
    /// The names of tests, each with the player's group in it, in the order in which they arrived.
    using Groups = std::vector<std::pair<std::string, std::string>>;

    virtual ~IQuellAbController() = default;

    /// Waits for the first groups, but at most three seconds, because a plugin may never answer. Use it
    /// before the first request to a server that has other content for each group.
    virtual engine::Wait Arrival() const = 0;
    virtual std::vector<std::string> ActualGroups() const = 0;
    /// All groups in one line, for servers and tickets: "a,b".
    std::string GroupsText() const;
    virtual const Groups& TestsAndGroups() const = 0;
    virtual std::optional<std::string> TryGetGroup(std::string_view test) const = 0;
    /// The player's group in a test, as a member of an enum. None also for a group that the enum doesn't
    /// have.
    template <engine::HasNames E>
    std::optional<E> TryGetGroup(std::string_view test) const {
        const auto group = TryGetGroup(test);
        return group ? engine::FromName<E>(*group) : std::nullopt;
    }

    engine::Event<const std::string&, const std::string&> GroupUpdated;  // test, group
    engine::Event<const std::vector<std::string>&> ActualGroupsUpdated;
};

}  // namespace platform
