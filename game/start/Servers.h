#pragma once
#include <memory>

#include "service/Service.h"
#include "service/WebServer.h"

namespace vobrk {

// Connects the game to its servers: those that the settings name, and for the others some of its own in this
// process.
class Servers {
public:
    Servers();
    ~Servers();

private:
    std::unique_ptr<Service> service;
    std::unique_ptr<WebServer> web;
};

}  // namespace vobrk
