#pragma once
// Plays a script: presses and types like a player, by the names of what is on the screen.
//
//     begin USERNAME           a new account, its password "secret12", logs in and stands in the world
//     wait NAME [seconds]      until it is shown (a minute at most, or as given)
//     gone NAME [seconds]      until it is not
//     tap NAME                 at its middle, as soon as a finger can press it: it stands still, reacts, and nothing
//                              lies in front of it
//     tap NAME times seconds   so often, so many seconds apart, whatever has come there meanwhile
//     tap RemotePlayer_NAME    another player on the map, wherever he stands now
//     tap X% Y%                anywhere on the screen
//     twice NAME               a double tap
//     hold NAME seconds
//     press NAME, lift         a finger that stays down meanwhile, to see what it does
//     drag NAME X Y            from its middle, by canvas units
//     type NAME text           into a field, in place of what is there
//     enter                    the key that ends a line
//     walk X Y seconds         pushes the joystick
//     go X Y                   pushes it until the player stands at this place of the map
//     meet NAME                pushes it until he stands where somebody of that name does, who may walk about
//     spar                     a sparring partner stands beside the player, or leaves again
//     expect NAME text         until what it says contains the text, and nothing of that is cut off
//     sleep seconds
//     patience seconds         until what the following lines wait for must be there: 60, unless a line says otherwise
//     post PATH [JSON]         to the practice server's controls, until it is accepted
//     compare [seconds]        until the practice server finds the world on the screen to be the true one
//     hear [seconds]           until the loudspeaker plays anything, in a journey with voices
//     silence [seconds]        until it has played nothing for a whole second
//     shot FILE.png            what the screen shows
//     size WIDTH HEIGHT        another screen, in its pixels
//     film NAME seconds        a row of pictures, NAME-100.png and so on, while the next lines are played
//     tree                     prints the names, texts and areas of what is on the screen
//     kill                     the game is gone at once, as if its phone had died; what follows is for its next start
//     quit
//
// Lines that begin with # are comments. The program ends with status 0 only if every line came true; else it says
// which one did not, and leaves a picture.

#include <string>

class Component;

namespace Script {
void Play(Component& owner, const std::string& file, const std::string& pictureFolder, const std::string& server);
}
