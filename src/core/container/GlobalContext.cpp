#include "core/container/GlobalContext.h"

#include "core/container/ServiceWait.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"

#include <algorithm>
#include <memory>

namespace core {

namespace {

constexpr float PatienceSeconds = 10;

using WaitList = std::vector<std::shared_ptr<ServiceWait>>;

/// What the missing service itself waits for. None when nobody binds it or when its own work takes long.
const ServiceWait* WaitBehind(const WaitList& waits, TypeKey missing) {
    const BoundService service = AllContexts().Find(missing);
    for (const auto& wait : waits) {
        const Waiter& who = wait->Who();
        const auto& builds = who.WillBind;
        const bool isBehind = service ? who.Service && who.Service == service.Starts
                                      : std::find(builds.begin(), builds.end(), missing) != builds.end();
        if (isBehind) return wait.get();
    }
    return nullptr;
}

/// "A > B > A" when the last of the path waits, over others, for its first; else nothing.
std::string FindCycle(const WaitList& waits, std::vector<const ServiceWait*>& path) {
    for (const TypeKey missing : path.back()->Missing()) {
        const ServiceWait* next = WaitBehind(waits, missing);
        if (!next) continue;
        if (next == path.front()) {
            std::string names;
            for (const ServiceWait* wait : path) names += wait->Who().Name + " > ";
            return names + next->Who().Name;
        }
        if (std::find(path.begin(), path.end(), next) != path.end()) continue;  // reported when it closed
        path.push_back(next);
        if (std::string cycle = FindCycle(waits, path); !cycle.empty()) return cycle;
        path.pop_back();
    }
    return {};
}

}  // namespace

IContext& AllContexts() {
    return engine::Service<GlobalContext>();
}

void GlobalContext::RegisterContext(ContextBase& context) {
    if (IsContextRegistered(context)) throw VMultipleContextException("this context is registered already");
    std::erase_if(_contexts, [](const auto& known) { return !known; });
    _contexts.push_back(context);
    context.TypeBound.Add(*this, [this](TypeKey type) { TypeBound.Raise(type); });
    context.ObjectInitialized.Add(*this, [this](IVInitialize& service) { ObjectInitialized.Raise(service); });
    for (const TypeKey type : context.GetBoundTypes()) TypeBound.Raise(type);
}

bool GlobalContext::UnregisterContext(ContextBase& context) {
    context.TypeBound.RemoveAll(*this);
    context.ObjectInitialized.RemoveAll(*this);
    return std::erase_if(_contexts, [&](const auto& known) { return known == &context; }) != 0;
}

bool GlobalContext::IsContextRegistered(const ContextBase& context) const {
    return std::any_of(
        _contexts.begin(), _contexts.end(), [&](const auto& known) { return known == &context; });
}

std::size_t GlobalContext::ContextCount() const {
    return static_cast<std::size_t>(std::count_if(
        _contexts.begin(), _contexts.end(), [](const auto& known) { return known.Get() != nullptr; }));
}

BoundService GlobalContext::Find(TypeKey type) {
    // By index: a lazy service may register further contexts while it is made.
    for (std::size_t i = 0; i < _contexts.size(); ++i) {
        ContextBase* context = _contexts[i].Get();
        if (const BoundService found = context ? context->Find(type) : BoundService{}) return found;
    }
    return {};
}

void GlobalContext::OnWaiting(ServiceWait& wait) {
    if (wait.Who().Name.empty()) return;
    std::vector<const ServiceWait*> path{&wait};
    if (const std::string cycle = FindCycle(Waits(), path); !cycle.empty()) {
        engine::Log().Error("services wait for each other and will never start: " + cycle);
    }
    if (!_report.Running()) _report = engine::Run(*this, [this] { return ReportLongWaits(); });
}

engine::Routine GlobalContext::ReportLongWaits() {
    std::string reported;
    while (!DescribeWaits().empty()) {
        co_await engine::RealSeconds(PatienceSeconds);
        const std::string waits = DescribeWaits(PatienceSeconds / 2);  // younger ones may be about to end
        if (!waits.empty() && waits != reported) {
            engine::Log().Warning("services that haven't started yet:\n" + waits);
        }
        reported = waits;
    }
}

std::string GlobalContext::DescribeWaits(double since) {
    std::string text;
    const double now = engine::Clock().Real();
    const auto waits = Waits();
    for (const auto& wait : waits) {
        if (wait->Who().Name.empty() || now - wait->Since() < since) continue;
        std::string missing;
        for (const TypeKey type : wait->Missing()) {
            if (!missing.empty()) missing += ", ";
            missing += type.FullName();
            if (WaitBehind(waits, type)) {
                missing += " (waits itself)";
            } else {
                missing += Find(type) ? " (still starting)" : " (not bound)";
            }
        }
        text += (text.empty() ? "" : "\n") + wait->Who().Name + " waits for " + missing;
    }
    return text;
}

}  // namespace core
