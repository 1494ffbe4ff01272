/*
 * Loads a collection of problems and parses one at a time into the engine's own LADProblem part.
 * InitEngine reads and decodes a file, SpliteLADs cuts it into a list of texts, and
 * PaserLADByIndex hands one of them to PaserLAD, which applies property after property. The list
 * has to be filled before an index can be parsed.
 */
#include "board/formats/lad_engine.h"
#include "engine/literals.h"

#include <QDebug>

#include "board/formats/sgf_text.h"
#include "engine/storage/files.h"
#include "engine/text/text_codec.h"

namespace {

using enum StoneColor;

StoneColor ParseSenteColor(QStringView value) {
  if (value == u"B" || value == u"b") return SC_BLACK;
  return value == u"W" || value == u"w" ? SC_WHITE : SC_NONE;
}

bool PaserEX(const SgfScanner& property, Vector<ExplainPoint>& points) {
  for (const QStringView value : property.Values()) {
    const auto point = PaserCoordinate(value);
    // The length is tested before the third character is looked at. Points read before a bad value
    // stay in the list.
    if (!point || value.size() < 3 || value[2] != u':') return false;
    points.push_back(
        {point->x(), point->y(), Unescaped(value).section(u':', 1, 1), ReferencePointType::RPT_EXPLAIN});
  }
  return true;
}

// False: the value isn't what the property needs.
bool Apply(const SgfScanner& property, LADProblem& problem) {
  const std::pair<QStringView, QString*> texts[] = {{u"AQ", &problem.m_answer},
                                                    {u"C", &problem.m_comment},
                                                    {u"SO", &problem.m_so},
                                                    {u"PL", &problem.m_pl},
                                                    {u"DI", &problem.m_di}};
  for (const auto& [name, text] : texts)
    if (property.Is(name)) *text = property.Text();
  if (property.Is(u"AB")) return PaserSetPiece(property, SC_BLACK, problem.m_listSetPiece);
  if (property.Is(u"AW")) return PaserSetPiece(property, SC_WHITE, problem.m_listSetPiece);
  if (property.Is(u"EX")) return PaserEX(property, problem.m_listExplainPoint);
  if (property.Is(u"SE")) problem.m_sente = ParseSenteColor(property.First());
  // Text that isn't a number gives 0 and so fails the range check at the end.
  if (property.Is(u"SZ")) problem.m_BoardSize = property.First().toInt();
  if (!property.Is(u"SQ")) problem.m_listReferencePoint.append(PaserReferencePoints(property));
  return problem.m_BoardSize >= 1 && problem.m_BoardSize <= BS_MAX;
}

}  // namespace

bool LADEngine::OpenFile(const QString& strFullName) {
  const QByteArray bytes = ReadWholeFile(strFullName);
  if (bytes.isEmpty()) return false;
  m_strData = DecodeText(bytes, GuessEncoding(bytes));
  return true;
}

bool LADEngine::InitEngine(const QString& strFullName) {
  if (strFullName == m_fileName) return true;
  if (!OpenFile(strFullName)) return false;
  // Clears m_fileName, so the name is set only afterwards; otherwise the same file would be read
  // again at each call. A file that can't be read leaves the old list and name alone.
  SpliteLADs(m_strData);
  m_fileName = strFullName;
  return true;
}

void LADEngine::SpliteLADs(const QString& strData) {
  m_fileName.clear();
  m_LADList.clear();
  // "(;SZ[9]C[a])" leaves "SZ[9]C[a]". Cutting at the last parenthesis keeps earlier ones inside a
  // comment; a piece without any is dropped.
  for (const QString& piece : strData.split(u"(;"_s, Qt::SkipEmptyParts))
    if (const qsizetype end = piece.lastIndexOf(u')'); end >= 0) m_LADList.append(piece.first(end));
}

bool LADEngine::PaserLADByIndex(int index) {
  qDebug().noquote() << u"LADEngine.CurIndex=%1"_s.arg(index);
  return index >= 0 && index < m_LADList.size() && PaserLAD(m_LADList[index]);
}

bool LADEngine::GetPreLAD() {
  if (m_CurrentLAD <= 0) return false;
  // The index stays moved even if the problem there can't be read completely.
  --m_CurrentLAD;
  return GetCurrentLAD();
}

bool LADEngine::GetNextLAD() {
  if (IsStepOverMax()) return false;
  ++m_CurrentLAD;
  return GetCurrentLAD();
}

bool LADEngine::PaserLAD(const QString& strData) {
  LADProblem problem;
  // PL and DI carry over from the problem before until a text names its own; everything else
  // starts from the defaults.
  problem.m_pl = m_pl;
  problem.m_di = m_di;
  bool whole = strData.contains(u"SZ["_s);
  SgfScanner scanner(strData);
  for (auto token = scanner.Next(); token != SgfScanner::Token::End; token = scanner.Next())
    if (token == SgfScanner::Token::Property && !scanner.Cut()) whole &= Apply(scanner, problem);
  if (!problem.m_answer.isEmpty()) problem.m_LADType = LADType::LAD_AQ;
  // Replaces only the base part of the engine, and does so even when something couldn't be read.
  static_cast<LADProblem&>(*this) = problem;
  return whole;
}
