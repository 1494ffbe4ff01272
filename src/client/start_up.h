#pragma once

// Brings the client from nothing to its first view: an ordered list of steps, each of which may use what the
// earlier ones made. Set the layout and the data folder first.
void StartAppCommand();
