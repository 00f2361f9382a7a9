#pragma once
// What figures are made of, as assets/data/ tells it: people from figure.json, monsters and mounts from their rows.

#include <string>
#include <string_view>
#include <vector>

#include "engine/Figure.h"

class Row;

class FigureKinds {
public:
    // A bare person of one look, such as "fair_brown"; of the first one if there is no such look.
    static const FigureKind& Person(std::string_view look = {});
    // Everyone sees the same player with the same skin and hair.
    static const std::string& LookOf(std::string_view username);

    // What a piece of equipment looks like: "ItemTexture/helmet/helmet_3" for a helmet at stage 3 …
    static std::string EquipmentSet(const std::string& type, int evolved);
    // … and puts it on, on each part that it has pictures of.
    static void PutOn(Figure& person, const std::string& equipmentSet);

    // With the row's "clips": their frames, and how many a second. Without parts the figure is a single picture.
    static FigureKind OfRow(const Row& in, const std::string& set, std::vector<std::string> parts = {});

    // How far a mount's back rises in a pose, in pixels; its rider goes along.
    static float SaddleRise(std::string_view pose);

private:
    struct People;
    static const People& GetPeople();
};
