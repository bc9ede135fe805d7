#include "platform/standins/FaultWatch.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/Paths.h"
#include "engine/data/ValueText.h"
#include "engine/run/Frame.h"
#include "platform/native/ThrownStack.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <charconv>
#include <csignal>
#include <exception>
#include <sstream>
#include <string_view>
#include <utility>

namespace platform {

namespace {

constexpr std::array Deadly{SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGSEGV};
constexpr int Overwork = SIGVTALRM;

// The system calls signal handlers without an object, and they may not allocate memory. So they use these
// variables.
const char* CrashFile = nullptr;  // null once the crash is written
volatile std::sig_atomic_t isOverworked = 0;
volatile std::sig_atomic_t wasStopped = 0;  // by Ctrl+Z, for example
std::terminate_handler terminateBefore = nullptr;

std::int64_t Now() {
    return engine::Clock().UtcNow().ToUnix();
}

/// The game's clock in seconds, but it stands still while the machine sleeps.
double Awake() {
    timespec all{}, awake{};
    ::clock_gettime(CLOCK_BOOTTIME, &all);
    ::clock_gettime(CLOCK_MONOTONIC, &awake);
    const double asleep =
        std::difftime(all.tv_sec, awake.tv_sec) + 1e-9 * static_cast<double>(all.tv_nsec - awake.tv_nsec);
    return engine::Clock().Real() - asleep;
}

bool WriteTo(int file, std::string_view text) {
    return ::write(file, text.data(), text.size()) >= 0;
}

/// Writes "1786703045 what (_ZN4game8functionEv)": the time in seconds, the fault and the function, if its
/// name is known.
bool WriteDown(const char* path, std::string_view what) {
    const int file = ::open(path, O_CREAT | O_WRONLY | O_TRUNC, 0644);
    std::array<char, 24> time{};
    char* end = std::to_chars(time.data(), time.data() + time.size() - 1, Now()).ptr;
    *end++ = ' ';
    const bool isWritten = WriteTo(file, {time.data(), end}) && WriteTo(file, what);
    // The function comes last, because the search for it can crash on a damaged stack.
    if (const char* function = RunningFunction())
        (void)(WriteTo(file, " (") && WriteTo(file, function) && WriteTo(file, ")"));
    ::close(file);
    return isWritten;
}

/// Writes a crash to its file and to the console.
void WriteCrash(std::string_view what) {
    const char* path = std::exchange(CrashFile, nullptr);
    if (!path) return;
    (void)(WriteTo(STDERR_FILENO, "The game died (\"find a crash\" in docs/house.md helps): ") &&
           WriteTo(STDERR_FILENO, what));
    const bool isWritten = WriteDown(path, what);
    (void)WriteTo(STDERR_FILENO, isWritten ? "\n" : ". It can't be written down.\n");
}

/// Makes a report readable: the function at its end gets the name that it has in the code, without its
/// arguments.
std::string InWords(const std::string& fault) {
    const std::size_t function = fault.find("(_Z");
    if (function == fault.npos || !fault.ends_with(')')) return fault;
    const auto [scope, name] = FrameOf(fault.substr(function + 1, fault.size() - function - 2).c_str());
    return fault.substr(0, function + 1) + (scope.empty() ? "" : scope + "::") + name + ")";
}

/// Gives signal handlers a stack of their own, because after an endless recursion the usual one is full.
void KeepStackForCrash() {
    constexpr std::size_t enough = 64 * 1024;
    static std::array<std::byte, enough> kept;
    stack_t now{};
    ::sigaltstack(nullptr, &now);
    if (!(now.ss_flags & SS_DISABLE)) return;  // a sanitizer has set such a stack already
    now = {.ss_sp = kept.data(), .ss_flags = 0, .ss_size = kept.size()};
    ::sigaltstack(&now, nullptr);
}

void OnDeadlySignal(int signal) {
    WriteCrash(::sigabbrev_np(signal));
    ::raise(signal);  // the system's own handler is back now, and ends the program as usual
}

/// Called when a frame takes too long. Writes a crash report, in case the game is killed now. If the frame
/// ends after all, the report is removed.
void OnOverwork(int) {
    const int error = errno;
    if (CrashFile && WriteDown(CrashFile, "ended while it didn't answer")) isOverworked = 1;
    errno = error;
}

[[noreturn]] void OnTerminate() {
    try {
        if (std::current_exception()) throw;
    } catch (const std::exception& thrown) {
        WriteCrash(thrown.what());
    } catch (...) {  // the exception has no text, so the signal that follows is reported
    }
    terminateBefore();
    std::abort();
}

}  // namespace

FaultWatch::FaultWatch()
    : _folder(engine::Paths().Persistent.parent_path() / "plugins"), _crashFile(NewOf(Fault::Crash)) {
    // If the folder for crash reports can't be made, the game's own folder beside it can't be written either,
    // and the game reports that.
    std::error_code ignored;
    std::filesystem::create_directories(_folder, ignored);
    CountCrashes();
    CrashFile = _crashFile.c_str();
    terminateBefore = std::set_terminate(&OnTerminate);
    KeepStackForCrash();
    for (const int signal : Deadly) {
        struct sigaction now {};
        ::sigaction(signal, nullptr, &now);
        if (now.sa_handler != SIG_DFL) continue;  // a sanitizer or a debugger has set a handler
        now.sa_handler = &OnDeadlySignal;
        now.sa_flags = static_cast<int>(SA_RESETHAND | SA_ONSTACK);
        ::sigaction(signal, &now, nullptr);
    }
    void* caller = nullptr;
    (void)::backtrace(&caller, 1);  // the first call allocates, and a signal handler must not
    struct sigaction overwork {};
    overwork.sa_handler = &OnOverwork;
    overwork.sa_flags = SA_RESTART;
    ::sigaction(Overwork, &overwork, nullptr);
    ::signal(SIGCONT, [](int) { wasStopped = 1; });
    sigevent event{};
    event.sigev_notify = SIGEV_SIGNAL;
    event.sigev_signo = Overwork;
    ::timer_create(CLOCK_THREAD_CPUTIME_ID, &event, &_work);
    ExpectAnswer();  // the game's start is watched for a hang, as each frame is
    WatchFrames();
}

FaultWatch::~FaultWatch() {
    ExpectAnswer();
    ::timer_delete(_work);
    CrashFile = nullptr;
    std::set_terminate(terminateBefore);
    for (const int signal : Deadly) {
        struct sigaction now {};
        ::sigaction(signal, nullptr, &now);
        if (now.sa_handler == &OnDeadlySignal) ::signal(signal, SIG_DFL);
    }
}

void FaultWatch::CountCrashes() {
    constexpr int tooMany = 2;
    constexpr std::int64_t hour = 3600;
    const engine::Path file = _folder / "crashes_in_a_row";
    int crashes = 0, wasCareful = 0;
    std::istringstream(engine::Files().Read(file).ValueOr("")) >> crashes >> wasCareful;
    const bool hasCrashed = engine::Files().Exists(NewOf(Fault::Crash));
    if (hasCrashed) {
        ++crashes;
    } else if (!wasCareful) {
        crashes = 0;
    }
    _isCareful = crashes >= tooMany && (hasCrashed || Since(Fault::Crash).value_or(hour) < hour);
    if (crashes == 0 && !engine::Files().Exists(file)) return;
    const auto written = engine::Files().Write(file, engine::Format("{0} {1}", crashes, _isCareful ? 1 : 0));
    if (!written) engine::Log().Error(written.Fault());
}

void FaultWatch::WatchFrames() {
    constexpr double longest = 5;
    auto& frames = engine::Frames();
    frames.AttachFirst(
        engine::Step::Begin,
        "hang watch",
        [this] {
            _frameBegan = Awake();
            wasStopped = 0;
            ExpectAnswer();
        },
        engine::Follows);
    frames.Attach(
        engine::Step::Free,
        "hang watch",
        [this] {
            const double seconds = Awake() - _frameBegan;
            if (seconds < longest || wasStopped) return;
            const auto written = engine::Files().Write(
                NewOf(Fault::Hang), engine::Format("{0} no answer for {1:0.0} s", Now(), seconds));
            if (!written) engine::Log().Error(written.Fault());
        },
        engine::Follows);
}

/// Begins to watch a frame. Its limit counts the processor time of the main thread. By the clock, a debugger
/// or a busy machine would look like a fault.
void FaultWatch::ExpectAnswer() {
    constexpr time_t longest = 10;  // seconds of work in one frame
    const itimerspec limit{{}, {longest, 0}};
    ::timer_settime(_work, 0, &limit, nullptr);
    if (!isOverworked) return;
    isOverworked = 0;  // the frame was slow, but it has ended
    (void)engine::Files().Remove(NewOf(Fault::Crash));
}

std::vector<std::string> FaultWatch::TakeNews() {
    std::vector<std::string> news;
    for (const auto& [fault, name] : engine::NamesOf<Fault>()) {
        const auto text = engine::Files().Read(NewOf(fault));
        if (!text) continue;
        news.push_back(std::string(name) + " " + InWords(*text));
        const auto moved = engine::Files().Move(NewOf(fault), LastOf(fault));
        if (!moved) engine::Log().Error(moved.Fault());
    }
    return news;
}

std::optional<std::int64_t> FaultWatch::Since(Fault fault) const {
    const auto text = engine::Files().Read(LastOf(fault));
    std::int64_t then = 0;
    if (!text || !engine::ParseWhole(std::string_view(*text).substr(0, text->find(' ')), then)) return {};
    const std::int64_t seconds = Now() - then;
    if (seconds < 0) return {};  // the device's clock was ahead then
    return std::max(seconds, std::int64_t{1});
}

engine::Path FaultWatch::NewOf(Fault fault) const {
    return _folder / ("new_" + std::string(engine::NameOf(fault)));
}

engine::Path FaultWatch::LastOf(Fault fault) const {
    return _folder / ("last_" + std::string(engine::NameOf(fault)));
}

}  // namespace platform
