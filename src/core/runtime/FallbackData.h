#pragma once

#include <cstdint>
#include <string>

namespace core {

/// Why a request of a feature failed: a code for programs, and a line of JSON for logs and reports.
class IFallbackData {
public:
    virtual ~IFallbackData() = default;
    virtual int Code() const = 0;
    virtual std::string ToString() const = 0;
};

struct StorageFallbackData final : IFallbackData {
    std::int64_t RequiredStorageSpace = 0;  // bytes
    std::int64_t AvailableSpace = 0;
    int Code() const override { return 10001; }
    std::string ToString() const override;
};

struct NetworkFallbackData final : IFallbackData {
    int Code() const override { return 10002; }
    std::string ToString() const override;
};

struct ExceptionFallbackData final : IFallbackData {
    explicit ExceptionFallbackData(std::string message = {}) : Message(std::move(message)) {}
    std::string Message;
    int Code() const override { return 10003; }
    std::string ToString() const override;
};

struct MessageFallbackData final : IFallbackData {
    explicit MessageFallbackData(std::string message = {}) : Message(std::move(message)) {}
    std::string Message;
    int Code() const override { return 10004; }
    std::string ToString() const override;
};

struct ServerFallbackData final : IFallbackData {
    std::string Url;
    int ServerCode = 0;  // as the server answered
    std::string Message;
    int Time1s = 0;
    int Code() const override { return 10005; }
    std::string ToString() const override;
};

}  // namespace core
