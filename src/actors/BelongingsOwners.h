#pragma once
// Asks the server what other players wear, and knows whose answer has come. An answer names its owner by his username
// or by an id of the server's own. Whose id that is shows only when he alone was asked for: as soon as one comes, all
// are asked for again, one after another.

#include <deque>
#include <map>
#include <set>
#include <string>

#include "engine/Node.h"

class BelongingsOwners : public Component {
public:
    void AskFor(const std::string& username);
    // His username; empty if nobody knows.
    std::string OwnerOf(const std::string& playerId);  // of belongings that came just now
    std::string KnownOwnerOf(const std::string& playerId) const;

private:
    Task<> AskOneByOne(double pause);

    std::set<std::string> _asked;  // since the beginning
    std::map<std::string, std::string> _usernameByPlayerId;
    std::deque<std::string> _waiting;
    std::string _askedAlone;
    bool _isOneByOne = false, _isAsking = false;
};
