#include "tournaments/server/NextRequest.h"

#include "engine/base/Random.h"

namespace tournaments {

namespace {

/// The pause before the next request: a random number of minutes from `From` to `To`, both included.
struct Pause {
    int From, To;
};
constexpr Pause Pauses[] = {{3, 5}, {10, 15}, {300, 359}};
constexpr int MostTries = 3;

/// Keeps only the letters, digits and blanks of a server's error message, because it is sent back in a
/// header.
std::string Cleaned(std::string_view body) {
    constexpr std::size_t longest = 256;
    std::string text(body.substr(0, longest));
    std::erase_if(text, [](char c) {
        return !((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == ' ');
    });
    return text;
}

}  // namespace

void NextRequest::Told(std::optional<std::int64_t> told, std::int64_t serverNow, double usualDelay) {
    _delay = told ? static_cast<double>(*told) - static_cast<double>(serverNow) : usualDelay;
}

void NextRequest::Succeeded() {
    _tries = _errorCode = 0;
}

bool NextRequest::Failed(std::optional<int> code,
    std::optional<std::int64_t> told,
    std::int64_t serverNow,
    std::string_view body) {
    if (!code) return true;
    _errorCode = *code;
    _errorMessage = Cleaned(body);
    if (*code == 0 || *code == 502 || *code == 504) return TryLater();
    if (told) {
        if (*code < 400 || *code > 599) return false;
        _tries = 0;
        Told(told, serverNow, 0);
        return true;
    }
    _tries = MostTries - 1;
    return TryLater();
}

bool NextRequest::TryLater() {
    if (_tries == MostTries) return false;
    const Pause& pause = Pauses[_tries++];
    constexpr int minute = 60;
    _delay = engine::Random().Int(pause.From, pause.To + 1) * minute;
    return true;
}

std::string NextRequest::LastError() const {
    if (_errorCode <= 0) return {};
    return std::to_string(_errorCode) + (_errorMessage.empty() ? "" : "," + _errorMessage);
}

}  // namespace tournaments
