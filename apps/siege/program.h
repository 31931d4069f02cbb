// One of our programs, started from beside this one to be besieged. It ends with it.
#pragma once

#include <string>
#include <vector>

#include <sys/types.h>

class Program {
public:
    // Its name and its arguments; what it says goes to out/siege_NAME.log, or to the log of another name.
    Program(const std::string& i_Folder, const std::string& i_Name, std::vector<std::string> i_Arguments,
            const std::string& i_Log = "");
    ~Program();
    Program(const Program&) = delete;
    bool IsRunning();
    void Fall();            // as when its machine does, with all that it has started
    void End();             // as whoever hosts ends it; what it has started may go on until this object is gone
    long kilobytes() const; // of memory

private:
    pid_t m_Process = 0, m_Left = 0; // the second: the group of one that has ended
};

// Until it answers at that port, or ends. After another one the port may be blocked for a minute.
void AwaitHost(Program& io_Host, int i_Port);
void AwaitServer(Program& io_Server, int i_Port); // of matches; the program may be the one that has started it
