#pragma once

#include <httplib.h>

#include <thread>

// A real server on a free port of this machine.
struct LoopbackServer : httplib::Server {
    int port = bind_to_any_port("127.0.0.1");
    std::thread thread;

    void Start() {
        thread = std::thread([this] { listen_after_bind(); });
        while (!is_running()) std::this_thread::yield();
    }
    ~LoopbackServer() override {
        stop();
        thread.join();
    }
};
