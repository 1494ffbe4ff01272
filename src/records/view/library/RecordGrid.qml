import QtQuick
import Client.Kit
import Client.Records

// A list of records, in as many columns as its part says.
AppGrid {
  id: root
  cellHeight: Theme.phone ? 88 : 92
  delegate: RecordCard { list: root.part; width: root.cellWidth; height: root.cellHeight }
}
