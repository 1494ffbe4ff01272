#pragma once

// Whose settings apply: those of a game, of watching one, of the problems, or none but the general ones. Each
// is also a tab of the settings page, in this order, which a screen opens at its own.
enum class SettingType { All, Game, Live, Lad, Private };
