#pragma once

#include <QByteArray>
#include <QHash>
#include <QString>
#include <QVariant>

#include <memory>
#include <optional>
#include <vector>

class QSqlQuery;

// What the service remembers: one SQLite file, in which each feature has its own tables.
//
//   store.Define("follows (uid INTEGER, target INTEGER, PRIMARY KEY (uid, target))");
//   store.Run("INSERT OR IGNORE INTO follows VALUES (?, ?)", {uid, target});
//   for (const Store::Row& row : store.Rows("SELECT target FROM follows WHERE uid = ?", {uid})) …
//
// Values go in through "?" only. Nothing here returns a failure: when the file is damaged or can't be
// written, the service says so and ends, rather than promise a player what it can't keep. The file is left as
// it is.
class Store {
 public:
  // One row of an answer, by the names of its columns.
  class Row {
   public:
    QVariant operator[](const char* column) const { return values_.value(column); }
    qint64 Number(const char* column) const { return (*this)[column].toLongLong(); }
    int Int(const char* column) const { return (*this)[column].toInt(); }
    QString Text(const char* column) const { return (*this)[column].toString(); }
    QByteArray Bytes(const char* column) const { return (*this)[column].toByteArray(); }

   private:
    friend class Store;
    QHash<QByteArray, QVariant> values_;
  };

  // All that is written while the outermost one lives is kept together, or not at all.
  class Transaction {
   public:
    explicit Transaction(Store& store) : store_(store) { ++store_.depth_; }
    ~Transaction();
    Transaction(const Transaction&) = delete;

   private:
    Store& store_;
  };

  explicit Store(QString file);
  ~Store();

  void Define(const QByteArray& table);  // what follows CREATE TABLE; nothing happens when it is there
  void DefineColumn(const QByteArray& table, const QByteArray& column);  // one that older stores lack

  int Run(const QByteArray& sql, const QVariantList& values = {});        // how many rows it changed
  qint64 Insert(const QByteArray& sql, const QVariantList& values = {});  // the new row's id
  std::vector<Row> Rows(const QByteArray& sql, const QVariantList& values = {});
  std::optional<Row> One(const QByteArray& sql, const QVariantList& values = {});
  qint64 Number(const QByteArray& sql, const QVariantList& values = {});  // the first value; 0 without a row

 private:
  QSqlQuery& Execute(const QByteArray& sql, const QVariantList& values = {});
  QSqlQuery& Write(const QByteArray& sql, const QVariantList& values);
  [[noreturn]] void Fail(const QString& why) const;

  QString file_, connection_;
  QHash<QByteArray, std::shared_ptr<QSqlQuery>> prepared_;
  int depth_ = 0;
  bool isWriting_ = false;  // a transaction begins in the file with its first change
};
