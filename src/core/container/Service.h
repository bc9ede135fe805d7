#pragma once

#include "core/container/GlobalContext.h"
#include "core/container/VInitializeBase.h"

namespace core {

/// A `Service` with another base class, which must derive from `VInitializeBase`:
///   class ProverbFacade final : public core::ServiceAs<core::IFeature, core::LocalStorage> {
template <class Base, class... Needs>
class ServiceAs : public Base {
public:
    using Base::Base;
    static std::vector<TypeKey> Dependencies() { return {TypeKey::Of<Needs>()...}; }

protected:
    /// Called once, when all needed services have started. It must call `SetInitialized`, at once or later.
    /// Pointers to these services stay valid for as long as this service exists.
    virtual void Start(Needs&... needs) = 0;

private:
    void OnInitialize() final { Start(*AllContexts().GetInstance<Needs>()...); }
};

/// The base of a service. Its types are the other services that it needs:
///   class VNetwork final : public core::Service<IQuellAppController, IConfigController> {
///       void Start(IQuellAppController& app, IConfigController& config) override;
template <class... Needs>
using Service = ServiceAs<VInitializeBase, Needs...>;

}  // namespace core
