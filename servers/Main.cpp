#include "servers/LocalServer.h"
#include "servers/ResourceDelivery.h"

#include <csignal>
#include <cstdlib>
#include <iostream>

/// fletchwork_servers FOLDER [PORT]: serves until it is told to end (Ctrl+C, SIGTERM).
int main(int count, char** words) {
    if (count < 2) {
        std::cerr << "fletchwork_servers FOLDER [PORT]\n";
        return 2;
    }
    constexpr int usualPort = 47120;
    sigset_t end;
    sigemptyset(&end);
    sigaddset(&end, SIGINT);
    sigaddset(&end, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &end, nullptr);  // before any thread starts: they all inherit it
    try {
        servers::LocalServer server(count > 2 ? std::atoi(words[2]) : usualPort);
        servers::AddResourceDelivery(server, words[1]);
        server.Start();
        std::cout << server.Url() << std::endl;
        int signal = 0;
        sigwait(&end, &signal);
    } catch (const std::exception& fault) {
        std::cerr << fault.what() << "\n";
        return 1;
    }
}
