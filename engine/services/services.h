// Services are the game's way to the outside world: accounts of others, messages, reports. Each is an interface; until
// somebody brings a real one, a stand-in on this machine serves. Answers come on the main thread, never inside the
// call. Replace one with Services::Set.
//
//   Services::Get<Sharing>().SavePicture(path, [](bool i_bSaved) { ... });
#pragma once

#include "engine/json/json.h"
#include "engine/objects/event.h"
#include "engine/text/date_time.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

namespace engine {

class Service {
public:
    virtual ~Service() = default;
};

class Services {
public:
    template <class T>
    static T& Get() {
        return static_cast<T&>(Find(typeid(T)));
    }
    template <class T>
    static void Set(std::unique_ptr<T> i_Service) {
        Put(typeid(T), std::move(i_Service));
    }

private:
    static Service& Find(std::type_index i_Type);
    static void Put(std::type_index i_Type, std::unique_ptr<Service> i_Service);
};

class SignIn : public Service { // stand-in: nobody is signed in, and the dialog is cancelled
public:
    enum class Network { First, Second, Third };
    virtual bool IsActive(Network) { return false; }
    virtual bool IsRevoked(Network) { return false; } // the player has told it there, until he is logged out here
    virtual void Login(Network i_Network, bool i_bSilent,
                       std::function<void(bool i_bGood, std::string i_Token)> i_Done);
    virtual void LogOut(Network) {}
};

class KeyChain : public Service { // stand-in: empty, and forgets what is written
public:
    virtual std::string Read(const std::string&) { return {}; }
    virtual void Write(const std::string&, const std::string&) {}
    virtual void Delete(const std::string&) {}
};

class LocalNotifications : public Service { // stand-in: the player looks at the game, and nobody shows anything
public:
    virtual bool IsPlayerElsewhere() { return false; } // another window is in front
    // One with the same id takes the place of the former. The answer says whether the player's desktop shows it; a click on it
    // brings the game to the front.
    virtual void Show(const std::string& i_Id, const std::string& i_Title, const std::string& i_Text,
                      std::function<void(bool)> i_Done);
};

class Analytics : public Service { // stand-in: a log line for each event
public:
    virtual void SetUser(const std::string&) {}
    virtual void Event(const std::string& i_Name, const Json& i_Values = {});
    virtual void Purchase(const std::string& i_ProductId, double i_Price, const std::string& i_Currency);
    virtual void Flow(const std::string& i_Currency, double i_Amount, const std::string& i_Kind,
                      const std::string& i_Item);
};

class CrashReports : public Service { // stand-in: a file, written when the process dies
public:
    ~CrashReports() override;
    enum class IfThere { Keep, Replace, AddAnother }; // another one is "key#1", then "key#2"
    void SetKey(const std::string& i_Key, const std::string& i_Value, IfThere i_IfThere); // an empty one says nothing
    const std::map<std::string, std::string>& keys() const { return m_Keys; }
    virtual void SetUser(const std::string& i_Id) { SetKey("user", i_Id); }
    virtual void SetKey(const std::string& i_Key, const std::string& i_Value) {
        m_Keys[i_Key] = i_Value;
        Keep();
    }
    virtual void Note(const std::string& i_Line);
    const std::string& report() const { return m_Report; }
    void WriteWhenDying(
        const std::string& i_Path); // from now on, once a process; the system's own report comes after it

protected:
    void Keep();
    std::map<std::string, std::string> m_Keys;
    std::vector<std::string> m_Lines;
    std::string m_Report; // ready at all times: who dies cannot build it any more
};

class SessionRecorder : public Service { // stand-in: there is none, so nobody is asked whether he may be recorded
public:
    struct Options {
        std::string key, user;
        int framesPerSecond = 0; // 0: as the recorder likes
        bool bNewSession = false, bNewUser = false;
    };
    virtual bool IsThere() { return false; }
    virtual void Start(const Options&) {}
    virtual void Stop() {}
};

class Support : public Service { // stand-in: nobody has answered
public:
    virtual void Show(const Json&) {}
    virtual int unreadCount() { return 0; }
};

class Consent : public Service { // stand-in: nothing is collected, so nothing has to be asked
public:
    virtual bool IsNeeded() { return false; }
    virtual void Ask(std::function<void(bool i_bAccepted)> i_Done);
};

class Sharing : public Service { // stand-in: the picture is kept in the player's folder
public:
    virtual void SavePicture(const std::string& i_Path, std::function<void(bool)> i_Done);
};

} // namespace engine
