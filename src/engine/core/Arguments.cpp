/*
 * Runs a program's work and turns what it throws into an exit code: 0 when the usage was asked
 * for, 2 for wrong arguments, 1 for all else. Errors go to std::cerr, which keeps standard output
 * for results.
 */
#include "engine/core/Arguments.h"

#include <iostream>

#include "engine/core/Log.h"

namespace Engine {

int RunProgram(std::string_view name, std::string_view usage, FunctionRef<int()> run) {
    try {
        return run();
    } catch (const UsageAsked&) {
        std::cout << usage;
        return 0;
    } catch (const ArgumentError& error) {
        std::cerr << name << ": " << Log::Printable(error.what()) << "\n" << usage;
        return 2;
    } catch (...) {
        std::cerr << name << ": " << Log::Printable(CurrentError()->Text()) << "\n";
        return 1;
    }
}

}  // namespace Engine
