#pragma once

#include <cstdint>
#include <string>
#include <utility>

namespace core {

enum class FallbackReason {
    None = 0,
    Storage = 10001,
    Network = 10002,
    Exception = 10003,
    Message = 10004,
    Server = 10005,
};

/// The reason why a request of a feature failed: a code for programs, and JSON for logs and reports.
class IFallbackData {
public:
    virtual ~IFallbackData() = default;
    virtual int Code() const = 0;
    virtual std::string ToString() const = 0;
};

template <FallbackReason Reason>
struct FallbackDataOf : IFallbackData {
    int Code() const final { return static_cast<int>(Reason); }
};

/// The device has too little space for a download. Both sizes are in bytes.
struct StorageFallbackData final : FallbackDataOf<FallbackReason::Storage> {
    std::int64_t RequiredStorageSpace = 0;
    std::int64_t AvailableSpace = 0;
    std::string ToString() const override;
};

struct NetworkFallbackData final : FallbackDataOf<FallbackReason::Network> {
    std::string ToString() const override;
};

/// Something threw an exception, or data couldn't be read.
struct ExceptionFallbackData final : FallbackDataOf<FallbackReason::Exception> {
    explicit ExceptionFallbackData(std::string exception = {}) : Exception(std::move(exception)) {}
    std::string Exception;  // its text, if there is one
    std::string ToString() const override;
};

struct MessageFallbackData final : FallbackDataOf<FallbackReason::Message> {
    explicit MessageFallbackData(std::string message = {}) : Message(std::move(message)) {}
    std::string Message;
    std::string ToString() const override;
};

struct ServerFallbackData final : FallbackDataOf<FallbackReason::Server> {
    std::string Url;
    int ServerCode = 0;  // the status of the server's answer
    std::string Message;
    int Time1s = 0;  // how long the request took, in seconds; not a part of the text
    std::string ToString() const override;
};

}  // namespace core
