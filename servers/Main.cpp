#include "servers/AllServers.h"
#include "servers/LocalServer.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <stdexcept>
#include <string>
#include <vector>

namespace {

constexpr const char* Usage =
    "fletchwork_servers PROJECT [--run COMMAND …]\n"
    "  serves on a free port until it is told to end (Ctrl+C, SIGTERM). With a command\n"
    "  it runs that, adds --servers URL to it and ends with it.\n";

sigset_t WatchedSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGINT, SIGTERM, SIGCHLD}) sigaddset(&signals, signal);
    return signals;
}

/// Runs another program until it ends, and returns its exit code. Ctrl+C also ends that program, because both
/// run in one terminal.
int RunToTheEnd(char** command, const std::string& url) {
    std::vector<char*> words;
    for (; *command; ++command) words.push_back(*command);
    std::string option = "--servers", value = url;
    words.insert(words.end(), {option.data(), value.data(), nullptr});

    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    sigset_t none;
    sigemptyset(&none);
    posix_spawnattr_setsigmask(&attributes, &none);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK);
    pid_t program = 0;
    const int fault = posix_spawnp(&program, words[0], nullptr, &attributes, words.data(), environ);
    posix_spawnattr_destroy(&attributes);
    if (fault != 0) {
        std::cerr << words[0] << ": " << std::strerror(fault) << "\n";
        return 127;
    }
    const sigset_t watched = WatchedSignals();
    for (int signal = 0, state = 0;;) {
        if (waitpid(program, &state, WNOHANG) == program) {
            return WIFEXITED(state) ? WEXITSTATUS(state) : 128 + WTERMSIG(state);
        }
        sigwait(&watched, &signal);
        if (signal == SIGTERM) kill(program, SIGTERM);
    }
}

}  // namespace

int main(int count, char** words) {
    const bool runs = count > 3 && std::strcmp(words[2], "--run") == 0;
    if (count < 2 || (count > 2 && !runs)) {
        std::cerr << Usage;
        return 2;
    }
    const sigset_t watched = WatchedSignals();
    // Signals must be blocked before any thread starts, because all threads inherit this.
    pthread_sigmask(SIG_BLOCK, &watched, nullptr);
    try {
        if (!std::filesystem::is_directory(std::filesystem::path(words[1]) / "assets"))
            throw std::runtime_error(std::string(words[1]) + " isn't the project's folder: it has no assets");
        servers::LocalServer server;
        servers::ServeAll(server, words[1]);
        server.Start();
        if (runs) return RunToTheEnd(words + 3, server.Url());
        std::cout << server.Url() << std::endl;
        for (int signal = 0; signal != SIGINT && signal != SIGTERM;) sigwait(&watched, &signal);
    } catch (const std::exception& fault) {
        std::cerr << fault.what() << "\n";
        return 1;
    }
}
