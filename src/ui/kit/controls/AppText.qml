import QtQuick
import Client.Kit

// Every text on the screen. It shows what it is given letter for letter, in the player's script; only with `rich`
// do our own tags count.
AppWords {
  id: root
  property UIText part: null
  property string text: part ? part.text : ""  // one given by the template shows while the part has none
  readonly property string shown: part && part.text !== "" ? part.text : text
  property bool rich: !!part && part.rich
  property color ink: Theme.ink  // used while the part names no colour

  visible: !part || part.visible
  opacity: part ? part.opacity : 1
  color: part && part.color !== "" ? Theme.color(part.color, ink) : ink
  drawn: {
    const words = rich ? Kit.markup(shown) : shown
    return Theme.traditional ? Theme.inScript(words) : words
  }
  textFormat: !rich ? Text.PlainText : Kit.needsRichText(drawn) ? Text.RichText : Text.StyledText
  font.family: Theme.font
  font.pixelSize: part && part.fontSize > 0 ? part.fontSize : Theme.textSize
  font.bold: !!part && part.bold
  elide: Text.ElideRight
  linkColor: Theme.accentText
  Accessible.role: Accessible.StaticText
  Accessible.name: shown
  onLinkActivated: link => { if (part) part.linkActivated(link) }
}
