#pragma once

#include <httplib.h>

#include <string>
#include <thread>

// A real server on a free port of this machine, from Start() until its end.
struct LoopbackServer : httplib::Server {
    int port;
    std::thread thread;

    LoopbackServer() {
        set_tcp_nodelay(true);  // before there is a socket
        port = bind_to_any_port("127.0.0.1");
    }
    ~LoopbackServer() override {
        stop();
        thread.join();
    }
    void Start() {
        thread = std::thread([this] { listen_after_bind(); });
        while (!is_running()) std::this_thread::yield();
    }
    std::string Address(const std::string& path = "") const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }
};
