#pragma once

/// Stands between the engine and those calls of SDL in which the graphics driver works (see CMakeLists.txt). Without a
/// graphics card that work is done by the processor, and would hide the game's own.
///
/// As with a window, a frame ends when its picture is there: frames that wait for the driver would fill the memory.
namespace driver {

/// Milliseconds that the drawing thread has worked in the driver so far.
double getTime();

/// While off, the engine does all that it does for a frame and the driver takes pictures in, but paints nothing.
inline bool paints = true;

}  // namespace driver
