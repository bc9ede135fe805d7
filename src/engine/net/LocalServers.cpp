#include "engine/net/LocalServers.h"

#include "engine/base/Singletons.h"
#include "engine/net/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <array>
#include <memory>

namespace engine {

namespace {

struct Address {
    std::string Text;
};

std::size_t Collect(char* data, std::size_t size, std::size_t count, void* text) {
    static_cast<std::string*>(text)->append(data, size * count);
    return size * count;
}

}  // namespace

void UseLocalServers(std::string address) {
    if (address.ends_with('/')) address.pop_back();
    Singleton<Address>().Text = std::move(address);
}

const std::string& LocalServers() {
    return Singleton<Address>().Text;
}

bool IsOnThisMachine(const std::string& url) {
    constexpr std::array<std::string_view, 3> names{"servers.test", "127.0.0.1", "localhost"};
    return std::ranges::find(names, HostOf(url)) != names.end();
}

Result<void> TellLocalServers(const std::string& words) {
    if (LocalServers().empty()) return Fail("no servers were started with the game; ./play does it");
    const std::unique_ptr<CURL, void (*)(CURL*)> call(curl_easy_init(), &curl_easy_cleanup);
    const std::string url = LocalServers() + "/script";
    std::string answer;
    curl_easy_setopt(call.get(), CURLOPT_URL, url.c_str());
    curl_easy_setopt(call.get(), CURLOPT_NOPROXY, "*");
    curl_easy_setopt(call.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(call.get(), CURLOPT_POSTFIELDS, words.data());
    curl_easy_setopt(call.get(), CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(words.size()));
    curl_easy_setopt(call.get(), CURLOPT_WRITEFUNCTION, &Collect);
    curl_easy_setopt(call.get(), CURLOPT_WRITEDATA, &answer);
    if (const CURLcode code = curl_easy_perform(call.get()); code != CURLE_OK)
        return Fail(curl_easy_strerror(code));
    long status = 0;
    curl_easy_getinfo(call.get(), CURLINFO_RESPONSE_CODE, &status);
    if (status != 200) return Fail(answer);
    return {};
}

}  // namespace engine
