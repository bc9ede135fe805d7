#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

/// Which group of each running A/B test the player is in. It is initialised with the first assignment;
/// asking for a group earlier throws QuellInitializationException.
class IQuellAbController {
public:
    using Groups =
        std::vector<std::pair<std::string, std::string>>;  // test and group, in order of appearance

    virtual ~IQuellAbController() = default;

    virtual std::vector<std::string> ActualGroups() const = 0;
    /// The same in one line, for servers and tickets: "a,b".
    std::string GroupsText() const;
    virtual const Groups& TestsAndGroups() const = 0;
    virtual std::optional<std::string> TryGetGroup(std::string_view test) const = 0;
    /// None also for a group that the game doesn't know.
    template <engine::HasNames E>
    std::optional<E> TryGetGroup(std::string_view test) const {
        const auto group = TryGetGroup(test);
        return group ? engine::FromName<E>(*group) : std::nullopt;
    }

    engine::Event<const std::string&, const std::string&> GroupUpdated;  // test, group
    engine::Event<const std::vector<std::string>&> ActualGroupsUpdated;
};

}  // namespace platform
