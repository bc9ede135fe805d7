#include "engine/run/App.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/run/Derived.h"
#include "engine/run/Frame.h"
#include "engine/run/Posted.h"
#include "engine/run/Routine.h"
#include "engine/run/Tasks.h"

#include <new>
#include <stdexcept>

namespace engine {

namespace {
struct CurrentApp {
    App* Now = nullptr;
};
}  // namespace

App& App::Current() {
    if (App* app = Singleton<CurrentApp>().Now) return *app;
    throw std::logic_error("the app is ending");
}

App::App() {
    Singleton<CurrentApp>().Now = this;
    // Running out of memory ends the game at once. Otherwise some code could catch the exception and go on.
    std::set_new_handler([] { Guarded("memory", [] { throw std::bad_alloc(); }); });
    // Singletons that other threads use must exist before the first thread starts.
    Log();
    Clock();
    Files();
    Paths();
    Singleton<PostedCalls>();
    Frames();  // must exist before other threads post calls, because these wake the frame loop
    Derived();
    Tasks();
    SetFailureHandler(
        [this](const std::string& where, const std::string& text) { Failed.Raise(where, text); });
    Frames().Attach(
        Step::Begin, "log", [] { Log().RaiseWaiting(); }, Follows);
    Frames().Attach(
        Step::Begin,
        "posted calls",
        [] { Singleton<PostedCalls>().RunAll(); },
        [] { return Singleton<PostedCalls>().IsEmpty() ? Forever : 0; });
    StartRoutines();
}

App::~App() {
    for (auto at = _atEnd.rbegin(); at != _atEnd.rend(); ++at) Guarded("end of the app", *at);
    EndLife();
    Tasks().Wait();  // until all files are written
    SetFailureHandler({});
    Singleton<CurrentApp>().Now = nullptr;
    _singletons.Clear();
}

}  // namespace engine
