/*
 * Steps through flows in which each intent, when run, hands over the one to run next. Run goes
 * from step to step until End or an exit, and RunAll repeats Run with each result until that is
 * End. The builders wrap intents and blocks in new intents, which either run a whole chain through
 * Run or RunAll, or call an intent for a single step and let the outer Run go on. The markers End
 * and Exit are recognised by identity, so they must be compared as copies of the one static
 * object.
 */
#include "async/intents/Intent.h"

#include <cxxabi.h>

#include <cstdlib>

#include "async/executors/Executor.h"
#include "async/monads/ConcurrentMonad.h"

namespace Tavrin::Gyre::IntentTool {
namespace {

// Called directly in a builder, it throws while the intent is being built and not later in the
// running flow. The text names the argument, as in "an argument is missing: next".
void Require(const Intent& intent, const char* parameter) {
    if (!intent) throw Engine::Exception(std::string("an argument is missing: ") + parameter);
}

// Each call makes a new closure, so End and Exit differ although they are built alike.
Intent Sentinel() {
    return Intent([](IReturn<Intent>& next) {
        // End() is called only when the step runs. Calling it while the sentinel is being made
        // would enter the initialisation of its own static again.
        next.Accept(End());
        return Routine();
    });
}

// Asks Run to let the same intent name the step that the chain is left for.
const Intent& Exit() {
    static const Intent exit = Sentinel();
    return exit;
}

std::string NameOf(const std::type_info& type) {
    // The demangled name is allocated with malloc, hence the deleter is free. On failure the
    // pointer is null, and the raw type name is used.
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    return name ? name.get() : type.name();
}

}  // namespace

const Intent& End() {
    static const Intent end = Sentinel();
    return end;
}

Intent MakeExit(Intent leave) {
    Require(leave, "leave");
    // The flag lives in the closure, which copies of the intent share. The first call names
    // Exit(), and later calls name `leave`.
    return Intent([leave = std::move(leave), first = true](IReturn<Intent>& next) mutable {
        next.Accept(std::exchange(first, false) ? Exit() : leave);
        return Routine();
    });
}

MonadPtr<Intent> Run(Intent intent) {
    Require(intent, "intent");
    return Tessel::Monad::Do<Intent>([intent = std::move(intent)](IReturn<Intent>& result) -> Routine {
        // A copy moves along the chain, so that another Do() starts from the first step again.
        Intent current = intent;
        bool exiting = false;
        while (current != End()) {
            const Intent next = co_yield Tessel::Monad::Do<Intent>(current);
            // A step that ends without Accept leaves an empty intent as its result, which is
            // caught here. The type in the message tells which step it was.
            if (!next) throw Engine::Exception("A null intent returned from an intent: " + NameOf(current.Type()));
            if (exiting) {
                result.Accept(next);
                co_return;
            }
            // On Exit() the current step stays and is run once more. For MakeExit(C), the first
            // pass gets Exit(), the second gets C, and C becomes the result without being run
            // here.
            exiting = next == Exit();
            if (!exiting) current = next;
        }
        result.Accept(End());
    });
}

MonadPtr<None> RunAll(Intent intent) {
    Require(intent, "intent");
    if (intent == End()) return Tessel::Monad::NoneMonad();
    return Tessel::Monad::Do<None>([intent = std::move(intent)](IReturn<None>& result) -> Routine {
        // Each Run may stop at an exit; the step it reports then begins the next Run.
        Intent current = intent;
        while (current != End()) current = co_yield Run(current);
        result.Accept({});
    });
}

Intent AsIntent(MonadPtr<Intent> monad) {
    return Intent([monad = std::move(monad)](IReturn<Intent>& next) -> Routine { next.Accept(co_yield monad); });
}

Intent ToIntent(Intent next, Block block) {
    Require(next, "next");
    return Intent([next = std::move(next), block = std::move(block)](IReturn<Intent>& result) {
        // Naming the step before the block has run is fine, because Run gets the name only once
        // the routine has ended.
        result.Accept(next);
        return block();
    });
}

Intent Wrap(Block target) { return ToIntent(End(), std::move(target)); }

Intent Prepend(Intent intent, Block target) {
    Require(intent, "intent");
    if (intent == End()) return Wrap(std::move(target));
    return Intent([intent = std::move(intent), target = std::move(target)](IReturn<Intent>& next) -> Routine {
        co_yield target();
        // The intent reports straight to `next`, so only its own step runs here, and its successor
        // is run by whoever runs this one.
        co_yield intent(next);
    });
}

Intent Prepend(Intent intent, Intent target) {
    Require(intent, "intent");
    if (intent == End()) return target;
    return Intent([intent = std::move(intent), target = std::move(target)](IReturn<Intent>& next) -> Routine {
        // The target is followed through its exits to the very end. The intent's chain then runs
        // until it ends or is left: for A, then B, then an exit to C, this step names C.
        co_yield RunAll(target);
        next.Accept(co_yield Run(intent));
    });
}

Intent Combine(Intent intent, Intent target) {
    Require(intent, "intent");
    Require(target, "target");
    if (intent == End()) return target;
    return Intent([intent = std::move(intent), target = std::move(target)](IReturn<Intent>& next) -> Routine {
        // Element 0 is the step that the intent's chain ended with; element 1 is the empty result
        // of RunAll. If either side fails, the other is dropped.
        const auto both = co_yield Tessel::Monad::WhenAll(Run(intent), RunAll(target));
        next.Accept(std::get<0>(both));
    });
}

Intent Combine(Intent intent, Block target) {
    Require(intent, "intent");
    if (intent == End()) return Wrap(std::move(target));
    return Intent([intent = std::move(intent), target = std::move(target)](IReturn<Intent>& next) -> Routine {
        Tessel::Executor executor;
        Routine parts[] = {intent(next), target()};
        for (Routine& part : parts) {
            // Failures of both parts are reported to `next`, where the intent also names its
            // successor.
            part.SetJob(&next);
            executor.Add(std::move(part));
        }
        co_yield executor.Join();
    });
}

Intent CombineNext(Intent intent, Block target) {
    Require(intent, "intent");
    return Intent([intent = std::move(intent), target = std::move(target)](IReturn<Intent>& next) -> Routine {
        // Runs the intent's own step, then puts the block beside the step it named. If that is
        // End(), Combine returns a wrapped block, so the block still runs.
        next.Accept(Combine(co_yield Tessel::Monad::Do<Intent>(intent), target));
    });
}

Intent Combine(Intent intent, Block target, Block nextTarget) {
    return CombineNext(Combine(std::move(intent), std::move(target)), std::move(nextTarget));
}

}  // namespace Tavrin::Gyre::IntentTool
