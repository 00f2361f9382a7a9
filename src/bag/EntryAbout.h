#pragma once
// What a thing is and does: its picture and name, its bonus, its lines and its description. For bag, market and smith.

#include "items/BagEntry.h"

class Box;

struct EntryAboutOptions {
    int stackQuantity = -1;  // how many a cell of the bag showed
    bool isOwn = true;       // only of those it is told whether a set's bonus works
};

void AddEntryAbout(Box& box, const BagEntry& entry, const EntryAboutOptions& options);
