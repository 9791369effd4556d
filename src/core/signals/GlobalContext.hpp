// The way to the signal bus for everybody: GlobalContext::Invoke<PauseGameSignal>().
//
// A game scene's controller hands in its signals in created(), before any listener of the scene starts:
//
//   void SweeperGameController::created() {
//       GlobalContext::RegisterSignals(std::make_shared<SweeperSignalContext>());
//       RoundController::created();
//   }
#pragma once
#include "core/signals/SignalManager.hpp"
#include "engine/scene/World.hpp"

class GlobalContext : public engine::Component {
public:
    // The manager of the latest registration; none before the first one of the process.
    static SimpleSignals::SignalManager* SignalManager() { return manager->get(); }

    // A new manager with this context's signals, or with every signal of the program. Earlier managers are reached no
    // more.
    static void RegisterSignals(std::shared_ptr<SimpleSignals::SignalContext> context = nullptr);
    // Until there is a manager, objects wait for the first one.
    static void BindSignals(engine::Component& object);
    static void UnbindSignals(engine::Component& object);

    // Calls every listener of the signal. What it carries may also come as one list of loose values (`Arguments*`),
    // which is checked at run time. Throws ApplicationError without a manager.
    template <class S, class... A> static void Invoke(const A&... payload) { need().Invoke<S>(payload...); }

protected:
    void created() override;
    // A new component on a child object of its own, which lasts as long as the bus.
    template <class T> static T& CreateChildObject() { return addChild(SimpleSignals::typeName(typeid(T))).add<T>(); }

private:
    static engine::SceneObject& addChild(std::string type);
    static GlobalContext& host();
    static SimpleSignals::SignalManager& need();

    static inline engine::Static<engine::Ref<GlobalContext>> theInstance;
    static inline engine::Static<engine::Ref<SimpleSignals::SignalManager>> manager;
    static inline engine::Static<std::vector<engine::Ref<engine::Component>>> instanceList;
};
