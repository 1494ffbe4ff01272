import QtQuick
import Client.Kit
import Client.Records

// A list of records, in as many columns as its part says, as long as the players' names have room.
AppGrid {
  id: root
  // Compiled in the background while the player chooses, so that the first record opens as fast as the others.
  readonly property Component recordScreen: Qt.createComponent("UIGamingChessbook.qml", Component.Asynchronous)

  minCellWidth: 420
  columns: Math.max(1, Math.min(loop ? loop.numPerColOrRow : 1, Math.floor(width / minCellWidth)))
  cellHeight: Theme.phone ? 88 : 92
  delegate: RecordCard { list: root.part; width: root.cellWidth; height: root.cellHeight }
}
