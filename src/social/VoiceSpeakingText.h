#pragma once
// Who is talking right now, one below the other, in the order in which they began. The player sees himself, too, so
// that he knows that he is heard.

#include <string>
#include <vector>

#include "engine/Node.h"

class Text;

class VoiceSpeakingText : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    struct Talker {
        std::string identity;  // empty: the player
        double lastSpoke;
    };

    void Mark(const std::string& identity, double now);
    void FollowTalkers(double now);
    std::string Names() const;

    Ref<Text> _text;
    std::vector<Talker> _talkers;
    double _nextRefresh = 0;
    std::string _shown;
};
