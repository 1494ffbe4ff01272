import QtQuick
import Client.GameView

// Something at a point of the board, one cell large: BoardMark { board: view.chessBoard; column: 3; row: 15; … }
Item {
  property ChessBoardBase board: null
  property BoardMarker marker: null  // gives the point, and whether it shows
  property int column: marker ? marker.column : 0
  property int row: marker ? marker.row : 0
  readonly property real cell: board ? board.cell : 0
  // On a whole pixel, as everything on the board.
  function placeOf(first, index) {
    const pixel = 1 / Screen.devicePixelRatio
    return Math.floor((first - cell / 2) / pixel + 0.01) * pixel + index * cell
  }
  visible: !marker || marker.visible
  width: cell
  height: cell
  x: board ? placeOf(board.origin.x, column) : 0
  y: board ? placeOf(board.origin.y, row) : 0
}
