// Errors that callers tell apart.
#pragma once

#include <stdexcept>

namespace engine {

struct CastError : std::runtime_error { // a value of another type than the one asked for
    using runtime_error::runtime_error;
};
struct FormatError : std::runtime_error { // a text that does not read as what it should be
    using runtime_error::runtime_error;
};
struct OverflowError : std::runtime_error { // a number outside the target's range
    using runtime_error::runtime_error;
};
struct RangeError : std::runtime_error { // an index or a date outside its range
    using runtime_error::runtime_error;
};
struct ArgumentError : std::runtime_error { // an argument that makes no sense here
    using runtime_error::runtime_error;
};
struct MissingKeyError : std::runtime_error {
    using runtime_error::runtime_error;
};

} // namespace engine
