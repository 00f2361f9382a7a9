#include "voice/OnlyLoopback.h"

#include <dlfcn.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <atomic>

static std::atomic<bool> isOn = false;

void OnlyLoopback::Set(bool on) { isOn = on; }

// The library asks the system by this name, and finds the program's function first.
extern "C" int getifaddrs(ifaddrs** networks) noexcept {
    static const auto ofSystem = reinterpret_cast<int (*)(ifaddrs**)>(dlsym(RTLD_NEXT, "getifaddrs"));
    const int result = ofSystem(networks);
    if (result != 0 || !isOn) return result;
    static char name[] = "voice0";  // "lo" would give it away
    for (ifaddrs* network = *networks; network; network = network->ifa_next) {
        if (network->ifa_flags & IFF_LOOPBACK) {
            network->ifa_flags &= ~unsigned(IFF_LOOPBACK);
            network->ifa_name = name;
        } else {
            network->ifa_flags &= ~unsigned(IFF_UP | IFF_RUNNING);
        }
    }
    return result;
}
