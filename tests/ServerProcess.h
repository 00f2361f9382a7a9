#pragma once
// A server program of a test's own, on a free port: `node SCRIPT ARGUMENTS`, which prints "ready at ADDRESS" when it
// is. It ends with this object.

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <stdexcept>
#include <string>
#include <vector>

class ServerProcess {
public:
    explicit ServerProcess(std::vector<std::string> command) {
        command.insert(command.begin(), "node");
        std::vector<char*> arguments;
        for (auto& part : command) arguments.push_back(part.data());
        arguments.push_back(nullptr);

        int pipeEnds[2];
        if (pipe(pipeEnds) != 0) return;
        _id = fork();
        if (_id == 0) {
            dup2(pipeEnds[1], STDOUT_FILENO);
            close(pipeEnds[0]);
            close(pipeEnds[1]);
            execvp(arguments[0], arguments.data());
            _exit(127);
        }
        close(pipeEnds[1]);
        _output = fdopen(pipeEnds[0], "r");

        char line[512];
        const std::string_view ready = "ready at ";
        while (_address.empty() && std::fgets(line, sizeof line, _output)) {
            const std::string_view said = line;
            if (said.starts_with(ready)) _address = said.substr(ready.size(), said.find('\n') - ready.size());
        }
        if (_address.empty()) throw std::runtime_error(command[1] + " did not start");
    }
    ~ServerProcess() {
        Signal(SIGKILL);
        waitpid(_id, nullptr, 0);
        if (_output) std::fclose(_output);
    }
    ServerProcess(const ServerProcess&) = delete;

    const std::string& Address() const { return _address; }

    // Silent like a dead network: connections stand, nothing answers.
    void Freeze() { Signal(SIGSTOP); }
    void Thaw() { Signal(SIGCONT); }

private:
    void Signal(int signal) {
        if (_id > 0) kill(_id, signal);
    }

    pid_t _id = -1;
    FILE* _output = nullptr;
    std::string _address;
};
