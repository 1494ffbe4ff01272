#pragma once

// Whether this installation was never started before. Asking ends the first launch: the next answer is no.
bool CheckFirstLaunch();
