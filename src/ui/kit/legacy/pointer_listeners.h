#pragma once

#include "ui/kit/controls.h"

// One control object hears all that a pointer does to a thing: clicks of either button, double clicks, long
// presses, resting on it.
using VNUIEventListener = UIButton;
using CustomButton = UIButton;
using CustomPointer = UIButton;
// A scrolled area tells drags from taps by itself.
using UIScrollEventListener = UIScroll;
