#include "platform/config/QuellAbController.h"

#include "engine/base/Clock.h"
#include "engine/data/Json.h"
#include "engine/data/ValueText.h"
#include "platform/config/IConfigController.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/QuellDispatcher.h"

#include <algorithm>

namespace platform {

std::string IQuellAbController::GroupsText() const {
    std::string text = engine::Join(ActualGroups(), ",");
    // The player's test groups are part of each request's headers. A character that isn't allowed there would
    // stop all requests.
    std::erase_if(text, [](unsigned char c) { return c < ' ' || c == 0x7f; });
    return text;
}

void QuellAbController::OnInitialize() {
    NativeMessages().Follow(
        *this, "VABTestUpdated", [this](const std::string& data) { OnAbTestsUpdated(data); });
    _askedAt = engine::Clock().Time;
    AndroidInvoker::CallStatic(AndroidModule::Ab, "AbTestInit");
}

engine::Wait QuellAbController::Arrival() const {
    constexpr double longest = 3;  // seconds
    return engine::Until([this] { return IsInitialized() || engine::Clock().Time - _askedAt > longest; });
}

std::vector<std::string> QuellAbController::ActualGroups() const {
    std::vector<std::string> groups;
    for (const auto& [test, group] : _groups) {
        if (!group.empty()) groups.push_back(group);
    }
    return groups;
}

std::optional<std::string> QuellAbController::TryGetGroup(std::string_view test) const {
    if (!IsInitialized()) {
        throw QuellInitializationException("Application needs to wait for event AllTestsStarted");
    }
    const auto at = std::ranges::find(_groups, test, &Groups::value_type::first);
    return at == _groups.end() ? std::nullopt : std::optional(at->second);
}

bool QuellAbController::Update(const std::string& test, const std::string& group) {
    const auto at = std::ranges::find(_groups, test, &Groups::value_type::first);
    if (at == _groups.end()) {
        _groups.emplace_back(test, group);
    } else if (at->second != group) {
        at->second = group;
    } else {
        return false;
    }
    GroupUpdated.Raise(test, group);
    return true;
}

void QuellAbController::OnAbTestsUpdated(const std::string& json) {
    const auto tests = engine::Json::Parse(json);
    const bool isReadable = tests && tests->IsObject();
    if (!isReadable) {
        WrapperFailures.Report("[ab]", core::HandledExceptionReason::parse_error, "abTestsJson", json);
    }
    bool hasChanged = false;
    if (isReadable) {
        for (const auto& [test, group] : tests->Members()) hasChanged |= Update(test, group.Text());
    }
    // Even if the player's test groups can't be read, the game starts, but without them.
    const bool isFirst = !IsInitialized();
    if (isFirst) SetInitialized();
    if (isFirst || hasChanged) ActualGroupsUpdated.Raise(ActualGroups());
}

}  // namespace platform
