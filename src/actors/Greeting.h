#pragma once
// What someone of the village says in a bubble over his head, to whoever comes near or taps him. Those have it who
// make things or welcome newcomers.

#include <optional>

#include "engine/Event.h"
#include "engine/Node.h"

class Box;
class Element;
class PlayerBase;

class Greeting : public Component {
public:
    // Localisation keys.
    Greeting(std::string name, std::string words) : _name(std::move(name)), _words(std::move(words)) {}

    void Say();   // for a few seconds
    void Hush();  // soon

    void OnFrame() override;

private:
    void Build();
    void Place();
    bool IsTapped() const;

    const std::string _name, _words;
    Ref<Box> _bubble;
    Ref<Element> _tail;
    std::optional<float> _aside, _rise;  // how far the bubble lies from its place over its speaker
    bool _gaveWay = false;               // to buttons, until it is said anew
    constinit static inline Event<> OnSaid;
};
