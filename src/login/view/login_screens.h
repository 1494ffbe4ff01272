#pragma once

// Gives the account SDK's stand-in its dialog, in which the person chooses an account. Once, after
// UiRoot::Show().
void StartLoginScreens();
