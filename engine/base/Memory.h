#pragma once

/// Hands freed room back to the system, where the allocator would keep it for itself. That takes some milliseconds, and
/// so does asking for the room again: it is for quiet moments.
void returnFreeMemory();
