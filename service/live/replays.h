#pragma once

class Service;

// Opens the rooms in which professional games are played through, and keeps them filled. Only the first call
// does anything; it is made when a list of rooms is first asked for.
void BeginReplays(Service& service);
