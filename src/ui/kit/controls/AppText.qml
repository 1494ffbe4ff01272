import QtQuick
import Client.Kit

// Every text on the screen. It shows what it is given letter for letter; only with `rich` do our own tags count.
Text {
  id: root
  property UIText part: null
  property bool rich: !!part && part.rich
  property color ink: Theme.ink  // used while the part names no colour
  property string first: ""      // what the template gave, shown while the part has no text

  visible: !part || part.visible
  opacity: part ? part.opacity : 1
  color: part && part.color !== "" ? Theme.color(part.color, ink) : ink
  textFormat: !rich ? Text.PlainText : Kit.needsRichText(text) ? Text.RichText : Text.StyledText
  font.family: Theme.font
  font.pixelSize: part && part.fontSize > 0 ? part.fontSize : Theme.textSize
  font.bold: !!part && part.bold
  elide: Text.ElideRight
  linkColor: Theme.accentText
  Accessible.role: Accessible.StaticText
  Accessible.name: text
  onLinkActivated: link => { if (part) part.linkActivated(link) }

  Component.onCompleted: {
    if (!part && !rich) return
    first = text
    text = Qt.binding(() => {
      const shown = part && part.text !== "" ? part.text : first
      return rich ? Kit.markup(shown) : shown
    })
  }
}
