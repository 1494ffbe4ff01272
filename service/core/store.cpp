/*
 * Runs the service's SQL on one SQLite connection. Reads go straight to Execute(), which keeps
 * each statement prepared; changes go through Write(), which first begins a transaction in the
 * file if a Store::Transaction is alive and none has begun. The outermost Transaction commits as
 * it is destroyed. A statement that can't be prepared or run ends the process in Fail(), and what
 * wasn't committed is lost with it.
 */
#include "service/core/store.h"

#include <QDir>
#include <QFileInfo>
#include <QSqlDatabase>
#include <QSqlError>
#include <QSqlQuery>
#include <QSqlRecord>

#include <cstdlib>

#include "engine/literals.h"

// Qt finds connections by name, so the object's address keeps two living stores apart. SQLite
// makes a missing file but not its folder, hence the mkpath.
Store::Store(QString file) : file_(std::move(file)), connection_(u"store %1"_s.arg(quintptr(this))) {
  QDir().mkpath(QFileInfo(file_).path());
  // It holds private messages; SQLite gives its journal the same mode.
  if (QFile made(file_); !made.exists()) made.open(QIODevice::NewOnly, QFile::ReadOwner | QFile::WriteOwner);
  QSqlDatabase database = QSqlDatabase::addDatabase(u"QSQLITE"_s, connection_);
  database.setDatabaseName(file_);
  if (!database.open()) Fail(database.lastError().text());
  // The check stops at its first finding and gives a single row "ok" when there is none. No row at
  // all leaves the text empty, which fails too.
  if (const QString verdict = One("PRAGMA quick_check(1)").value_or(Row()).Text("quick_check");
      verdict != u"ok")
    Fail(verdict);
  Rows("PRAGMA journal_mode = WAL");
  // With a write-ahead log, a power cut may cost the latest commits but doesn't damage the file.
  Execute("PRAGMA synchronous = NORMAL");
  Execute("PRAGMA user_version = 1");  // a store that can't be written is found out now
}

Store::~Store() {
  // The queries have to go before the connection that they use is removed.
  prepared_.clear();
  QSqlDatabase::removeDatabase(connection_);
}

Store::Transaction::~Transaction() {
  // With two nested transactions the depth falls from 2 to 1 and nothing happens, then to 0 and
  // the commit follows. If nothing was written there was no BEGIN, and a COMMIT would be an error.
  if (--store_.depth_ == 0 && std::exchange(store_.isWriting_, false)) store_.Execute("COMMIT");
}

void Store::Fail(const QString& why) const {
  qCritical(
      "The store %s is damaged or can't be written: %s\nIt is left as it is. Make room or mend its rights; "
      "or move it away to start afresh.",
      qUtf8Printable(file_), qUtf8Printable(why));
  // Runs no destructors, so no Transaction on the stack commits half of its work on the way out.
  std::_Exit(EXIT_FAILURE);
}

QSqlQuery& Store::Execute(const QByteArray& sql, const QVariantList& values) {
  // Statements are kept by their text. The query returned is therefore shared: running the same
  // SQL again resets it, so callers read it to the end first.
  std::shared_ptr<QSqlQuery>& query = prepared_[sql];
  const auto fail = [&] { Fail(u"%1 (%2)"_s.arg(query->lastError().text(), QString::fromUtf8(sql))); };
  if (!query) {
    query = std::make_shared<QSqlQuery>(QSqlDatabase::database(connection_));
    query->setForwardOnly(true);
    if (!query->prepare(QString::fromUtf8(sql))) fail();
  }
  for (int i = 0; i < values.size(); ++i) {
    // Qt would store a text that was never set as NULL, which equals nothing.
    const bool isUnset = values[i].typeId() == QMetaType::QString && values[i].toString().isNull();
    query->bindValue(i, isUnset ? u""_s : values[i]);
  }
  if (!query->exec()) fail();
  return *query;
}

QSqlQuery& Store::Write(const QByteArray& sql, const QVariantList& values) {
  // isWriting_ is set before BEGIN runs, and BEGIN goes through Execute(), so this happens once
  // per transaction. IMMEDIATE takes the write lock at once. Outside a Transaction each statement
  // commits by itself.
  if (depth_ > 0 && !std::exchange(isWriting_, true)) Execute("BEGIN IMMEDIATE");
  return Execute(sql, values);
}

void Store::Define(const QByteArray& table) {
  Run("CREATE TABLE IF NOT EXISTS " + table);
}

void Store::DefineColumn(const QByteArray& table, const QByteArray& column) {
  if (!Number("SELECT COUNT(*) FROM pragma_table_info(?) WHERE name = ?",
              {QString::fromUtf8(table), QString::fromUtf8(column)}))
    Run("ALTER TABLE " + table + " ADD COLUMN " + column);
}

int Store::Run(const QByteArray& sql, const QVariantList& values) {
  return Write(sql, values).numRowsAffected();
}

qint64 Store::Insert(const QByteArray& sql, const QVariantList& values) {
  return Write(sql, values).lastInsertId().toLongLong();
}

// Copies the whole answer before it returns, so a caller may run other SQL, even the same
// statement, while it goes through the rows. Of two columns with one name the last is kept.
std::vector<Store::Row> Store::Rows(const QByteArray& sql, const QVariantList& values) {
  QSqlQuery& query = Execute(sql, values);
  const QSqlRecord columns = query.record();
  std::vector<Row> rows;
  while (query.next()) {
    Row& row = rows.emplace_back();
    for (int i = 0; i < columns.count(); ++i) row.values_[columns.fieldName(i).toUtf8()] = query.value(i);
  }
  // next() is false at the end and after an error alike; only the error tells them apart.
  if (query.lastError().isValid()) Fail(query.lastError().text());
  // Lets go of the read that an open statement would hold on the file.
  query.finish();
  return rows;
}

std::optional<Store::Row> Store::One(const QByteArray& sql, const QVariantList& values) {
  std::vector<Row> rows = Rows(sql, values);
  return rows.empty() ? std::nullopt : std::optional(std::move(rows.front()));
}

// NULL counts as 0 too, as in a SUM over no rows.
qint64 Store::Number(const QByteArray& sql, const QVariantList& values) {
  QSqlQuery& query = Execute(sql, values);
  const qint64 number = query.next() ? query.value(0).toLongLong() : 0;
  query.finish();
  return number;
}
