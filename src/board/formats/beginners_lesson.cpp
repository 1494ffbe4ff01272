/*
 * Supplies the lesson as one text of problem records, in the form that SpliteLADs cuts apart and
 * PaserLAD reads. Each step gives a board size, a comment key and a position; some add marks,
 * labels, explanations or an answer. A step with AQ becomes a problem of the type LAD_AQ, one
 * without it keeps the default type.
 */
#include "board/formats/lad_engine.h"

// The twelve steps of the beginners' lesson. Comments and explanations are keys of the text table; an answer
// is the label of the right point, and a blank label isn't seen.
QString LADEngine::BeginnersLesson() {
  // The literals join into a single string without separators, so the "(;" at the start of a step
  // is what divides it from the one before and must not occur inside a value. In the third step
  // AQ[4] names the label 4, which LB puts on fg; EX then gives fg the key Teach_Tip_Right_1 and
  // the other three labelled points a key to try again. A key can't contain a colon, since PaserEX
  // reads no further than the second one.
  return QStringLiteral(
      u"(;SZ[9]AQ[all]C[Teach_Des_1]SE[w]AB[cg]EX[cg:Teach_Tip_Exist_Piece])"

      u"(;SZ[9]C[Teach_Des_2]AB[aa][dd][af][gi][fi][ei]AW[hc][gd][eh][di][dh]"
      u"TR[gd][hc]MA[ba][ab][ed][dc][cd][de][ag][bf][ae][gh][hi][fh]SE[b])"

      u"(;SZ[9]AQ[4]C[Teach_Des_3]AB[dc][ec][fc]AW[gd][gc][gb][cb][cc][cd][db][fb]LB[hg:3][fg:4][dg:5][bg:6]"
      u"SE[b]EX[fg:Teach_Tip_Right_1][dg:Teach_Tip_Try_Again_1][bg:Teach_Tip_Try_Again_2]"
      u"[hg:Teach_Tip_Try_Again_3])"

      u"(;SZ[9]C[Teach_Des_4]AB[cc][bd][dd][fd][gc][hd][ge]AW[cd]LB[ce:A][gd:B])"

      u"(;SZ[9]C[Teach_Des_5]AB[ac][ad][ae][af][bf][bc][ce][cd][gc][fc][fd][fe][ff][gf]AW[cc][dc][dd][de]"
      u"[df][cf][bd][hc][ic][id][ie][if][hf][gd][ge]LB[be:A])"

      u"(;SZ[9]AQ[ ]C[Teach_Des_6]AB[bf][bg][bh][ch][dh][eh][fh][gh][hh][hg][hf][he][bd][be][de][ee][fe][ff]"
      u"[df][gc][gb][fb][db][cb][cc][bc][hd][hc][ea]"
      u"AW[cg][dg][eg][fg][gg][ce][cf][ge][gf][cd][dd][ed][fd][gd][dc][ec][fc][eb]LB[ef: ]SE[b]"
      u"EX[jj:Teach_Tip_Focus_On)"

      u"(;SZ[9]C[Teach_Des_7]AB[cb][bc][cd][ff][eg][fh][gg]AW[db][ec][dd][gh][hg][gf][cc]"
      u"LB[dc:A][fg:B][gg:A][cc:B])"

      u"(;SZ[9]C[Teach_Des_8]AB[ba][bb][ab][da][db][eb][fb][fa][cd][dd][de][df][cf][bf][be][hf][if][hg][hi]"
      u"[ih][hh]"
      u"AW[gi][gh][gg][gf][ge][he][ie]LB[ea:A][aa:A][ce:A][ig:A][ii:A])"

      u"(;SZ[9]AQ[ ]C[Teach_Des_9]AB[dd][ed][fd][gd][ge][ff][ef][df][cf][ce]AW[bd][be][bf][bg][cg][dg][eg]"
      u"[fg][gg][hf][he][hc][hd][gc][fc][ec][dc][cc][gf][cd]LB[de:A][fe:A][ee: ]SE[b]"
      u"EX[ee: Teach_Tip_Right_2][de:Teach_Tip_Wrong_1][fe:Teach_Tip_Wrong_1])"

      u"(;SZ[9]C[Teach_Des_10]AB[ba][bb][cb][cc][ee][fd][gc][hc][ic][id][ie][if][ig][hg][hh][hi][dg][eg][ef]"
      u"[cf][cg][gi][dd][ce][fc][db]"
      u"AW[aa][ab][ac][bc][bd][cd][ff][fe][hd][gd][he][hf][gg][gh][fg][eh][dh][ch][bh][bg][bf][fi][be][dc])"

      u"(;SZ[9]C[Teach_Des_11]AB[ba][bb][cb][cc][dd][ce][cf][cg][dg][eg][ef][ee][fd][fc][gc][hc][ic][id][ie]"
      u"[if][ig][hg][hh][hi][gi][db]"
      u"AW[gg][gh][fg][ff][fe][gd][hd][he][hf][fi][eh][ch][bh][dh][bg][bf][be][bd][bc][ac][ab][aa][cd][dc]"
      u"TR[de][df][fh])"

      u"(;SZ[9]AQ[ ]C[Teach_Des_12]AW[aa][ba][ca][da][ea][fa][ga][ha][ia][ib][hb][gb][fb][eb][db][cb][bb]"
      u"[ab][ac][bd][cd][dd][ed][fd][gd][id][ic][hc][gc][fc][ec][dc][cc][bc][ad][be][bf][ae][af][ag][ah][ai]"
      u"[bi][bh][bg][ce][cf][cg][ch][dh][di][ci][dg][df][de][ef][eg][eh][ei][fi][fh][fg][ff][fe][ge][gf][gg]"
      u"[gh][gi][hi][hh][hg][hf][ie][if][ig][ih][ii][he][hd]LB[ee: ]SE[b])");
}
