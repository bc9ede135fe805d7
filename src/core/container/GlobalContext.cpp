#include "core/container/GlobalContext.h"

#include "core/container/ContextBase.h"
#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"

#include <algorithm>
#include <utility>

namespace core {

/// A callback that waits until services of these types are bound or have started.
struct ServiceWait {
    std::vector<TypeKey> Types;
    Readiness Needed;
    std::shared_ptr<engine::Life> Owner;
    Waiter Who;
    std::function<void()> Done;  // the callback; empty after it has run
    double Since;                // the time of the steady clock when the wait began

    bool IsOver() const { return !Done || !Owner->Lasts(); }
};

void ContextCallback::Stop() {
    if (const auto wait = _wait.lock()) wait->Done = {};
}

GlobalContext& AllContexts() {
    return engine::Singleton<GlobalContext>();
}

// ---- Containers

void GlobalContext::RegisterContext(ContextBase& context) {
    if (IsContextRegistered(context)) throw VMultipleContextException("this context is registered already");
    std::erase_if(_contexts, [](const auto& known) { return !known; });
    _contexts.push_back(context);
    for (const auto& wait : Waiting()) {
        engine::Guarded("wait for a service", [&] { Check(*wait); });
    }
}

bool GlobalContext::UnregisterContext(ContextBase& context) {
    return std::erase_if(_contexts, [&](const auto& known) { return known == &context; }) != 0;
}

bool GlobalContext::IsContextRegistered(const ContextBase& context) const {
    return std::ranges::any_of(_contexts, [&](const auto& known) { return known == &context; });
}

BoundService GlobalContext::Find(TypeKey type) {
    // The loop uses an index, because making a lazy service may add containers.
    for (std::size_t i = 0; i < _contexts.size(); ++i) {
        ContextBase* context = _contexts[i].Get();
        if (const BoundService found = context ? context->Find(type) : BoundService{}) return found;
    }
    return {};
}

std::vector<TypeKey> GlobalContext::GetBoundTypes() const {
    std::vector<TypeKey> types;
    for (const auto& context : _contexts) {
        if (context) std::ranges::copy(context->GetBoundTypes(), std::back_inserter(types));
    }
    return types;
}

// ---- Waiting

ContextCallback GlobalContext::WaitFor(std::vector<TypeKey> types,
    Readiness needed,
    const engine::Tracked& owner,
    Waiter waiter,
    std::function<void()> done) {
    std::erase_if(_waits, [](const auto& wait) { return wait->IsOver(); });
    const auto wait = std::make_shared<ServiceWait>(ServiceWait{std::move(types),
        needed,
        owner.GetLife(),
        std::move(waiter),
        std::move(done),
        engine::Clock().Real()});
    _waits.push_back(wait);
    Check(*wait);
    if (wait->IsOver() || wait->Who.Name.empty()) return ContextCallback(wait);
    std::vector<const ServiceWait*> path{wait.get()};
    if (const std::string cycle = FindCycle(Waiting(), path); !cycle.empty()) {
        engine::Log().Error("services wait for each other and will never start: " + cycle);
    }
    if (!_report.Running()) _report = engine::Run(*this, [this] { return ReportLongWaits(); });
    return ContextCallback(wait);
}

void GlobalContext::StopWaits(const engine::Tracked& owner) {
    for (const auto& wait : Waiting()) {
        if (wait->Owner == owner.GetLife()) wait->Done = {};
    }
}

GlobalContext::Waits GlobalContext::Waiting() const {
    Waits waits = _waits;
    std::erase_if(waits, [](const auto& wait) { return wait->IsOver(); });
    return waits;
}

void GlobalContext::OnChanged(TypeKey type) {
    for (const auto& wait : Waits(_waits)) {
        if (std::ranges::find(wait->Types, type) == wait->Types.end()) continue;
        engine::Guarded("wait for a service", [&] { Check(*wait); });
    }
}

/// The services that the wait still needs. All are looked up each time, because a service that was ready may
/// have ended with its scene.
std::vector<TypeKey> GlobalContext::MissingOf(const ServiceWait& wait) {
    std::vector<TypeKey> missing;
    for (const TypeKey type : wait.Types) {
        const BoundService service = Find(type);
        const bool isReady = service && (wait.Needed == Readiness::Bound || !service.Starts ||
                                            service.Starts->IsInitialized());
        if (!isReady) missing.push_back(type);
    }
    return missing;
}

void GlobalContext::Check(ServiceWait& wait) {
    // `IsOver` is asked twice, because `MissingOf` may start lazy services, which may already end this wait.
    if (wait.IsOver() || !MissingOf(wait).empty() || wait.IsOver()) return;
    const auto done = std::exchange(wait.Done, {});
    done();
}

// ---- Reports

/// Finds the reason why a service isn't ready: the service waits for others, or the code that will bind it
/// does. None if no code will bind the service, or if only its start takes long.
const ServiceWait* GlobalContext::WaitBehind(const Waits& waits, TypeKey missing) {
    const BoundService service = Find(missing);
    for (const auto& wait : waits) {
        const auto& [name, waiting, builds] = wait->Who;
        const bool isBehind = service ? waiting && waiting == service.Starts
                                      : std::ranges::find(builds, missing) != builds.end();
        if (isBehind) return wait.get();
    }
    return nullptr;
}

/// Finds services that wait for each other. Returns them as "A > B > A", or nothing if the first service of
/// the path isn't in a circle.
std::string GlobalContext::FindCycle(const Waits& waits, std::vector<const ServiceWait*>& path) {
    for (const TypeKey missing : MissingOf(*path.back())) {
        const ServiceWait* next = WaitBehind(waits, missing);
        if (!next) continue;
        if (next == path.front()) {
            std::string names;
            for (const ServiceWait* wait : path) names += wait->Who.Name + " > ";
            return names + next->Who.Name;
        }
        // These services wait for each other, but not for the first one of the path. That was reported when
        // the last of these waits began.
        if (std::ranges::find(path, next) != path.end()) continue;
        path.push_back(next);
        if (std::string cycle = FindCycle(waits, path); !cycle.empty()) return cycle;
        path.pop_back();
    }
    return {};
}

engine::Routine GlobalContext::ReportLongWaits() {
    constexpr float patienceSeconds = 10;
    std::string reported;
    while (!DescribeWaits().empty()) {
        co_await engine::RealSeconds(patienceSeconds);
        const std::string waits = DescribeWaits(patienceSeconds / 2);  // shorter waits may end soon
        if (!waits.empty() && waits != reported) {
            engine::Log().Warning("services that haven't started yet:\n" + waits);
        }
        reported = waits;
    }
}

std::string GlobalContext::DescribeWaits(double since) {
    std::string text;
    const double now = engine::Clock().Real();
    const Waits waits = Waiting();
    for (const auto& wait : waits) {
        if (wait->Who.Name.empty() || now - wait->Since < since) continue;
        std::string missing;
        for (const TypeKey type : MissingOf(*wait)) {
            if (!missing.empty()) missing += ", ";
            missing += type.FullName();
            if (WaitBehind(waits, type)) {
                missing += " (waits itself)";
            } else {
                missing += Find(type) ? " (still starting)" : " (not bound)";
            }
        }
        text += (text.empty() ? "" : "\n") + wait->Who.Name + " waits for " + missing;
    }
    return text;
}

}  // namespace core
