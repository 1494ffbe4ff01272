pragma Singleton
import QtQml
import Client.Kit

// What templates need besides controls.
QtObject {
  // In the player's language; an unknown key as it stands.
  function text(key: string): string { return KitService.looks < 0 ? "" : KitService.text(key) }

  // A text with our own tags as markup; everything else in it shows as typed. Only the drawing controls use it.
  function markup(text: string): string { return KitService.looks < 0 ? "" : KitService.markup(text) }

  function needsRichText(markup: string): bool { return markup.includes("<span style") }
  function click() { KitService.click() }
}
