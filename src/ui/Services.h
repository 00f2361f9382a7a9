#pragma once
// What all scenes share and no scene owns: language, sounds of the controls, notices. Once, before the first scene.

void StartServices();
