import QtQuick
import Client.Kit

// A picture of the resources or one that was loaded by code. `source` is used while the part has none.
PictureItem {
  id: root
  property UIImage part: null
  property string fallback: ""  // shown when there is no picture
  visible: !part || part.visible
  opacity: part ? part.opacity : 1
  source: part && part.sprite !== "" ? part.sprite : fallback
  image: part
  fillAmount: part ? part.fillAmount : 1
  tintAll: !!part && part.color !== ""
  tint: part && part.color !== "" ? Theme.color(part.color, Theme.ink) : Theme.ink
}
