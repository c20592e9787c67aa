#pragma once

#include <signal.h>
#include <sys/resource.h>

// While it lives, nothing can be written to a file behind so many bytes.
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes = 0) : _signal(signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &_limit);
        const rlimit full{bytes, _limit.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &_limit);
        signal(SIGXFSZ, _signal);
    }

private:
    rlimit _limit;
    sighandler_t _signal;
};
