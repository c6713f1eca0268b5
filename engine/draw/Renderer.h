#pragma once

struct SDL_Renderer;

/// What the open screen draws with, for the sources of this folder; null while none is open.
SDL_Renderer* getRenderer();
