/*
 * Rethrows the exception in flight to read its text, so caught() may only run inside a catch
 * handler.
 */
#include "trap.h"
#include "log.h"
#include <exception>
#include <string>

void caught(std::string_view what) {
    std::string message = "unknown fault";
    try {
        throw;
    } catch (const std::exception& fault) {
        message = fault.what();
    } catch (...) {}
    echoError("error: " + std::string(what) + ": " + message);
    if (onFault) onFault(what, message);
}
