/*
 * Checks the QR pictures by having the zbarimg program read them back, so that program must be
 * installed for the first test to pass. The second test feeds in what can't be encoded and expects
 * null pictures.
 */
#include "hall/share/qr_code_tool.h"

#include <gtest/gtest.h>

#include <QProcess>
#include <QTemporaryDir>
#include <QThread>

namespace {

// The copy is made between two inversions, so the 40 pixels it adds on each side end up white.
// They stand in for the quiet zone that the pictures lack and a reader needs.
QString ReadBack(const QImage& code) {
  const QTemporaryDir folder;
  QImage framed = code.convertToFormat(QImage::Format_RGB32);
  framed.invertPixels();  // what a copy adds around a picture is black
  framed = framed.copy(framed.rect().adjusted(-40, -40, 40, 40));
  framed.invertPixels();
  framed.save(folder.filePath("code.jpg"), nullptr, 100);
  QProcess reader;
  reader.start("zbarimg", {"--quiet", "--raw", "--oneshot", "-Sbinary", folder.filePath("code.jpg")});
  reader.waitForFinished();
  return QString::fromUtf8(reader.readAllStandardOutput());
}

TEST(QRCode, EveryFormIsReadBack) {
  const QString link = "http://example.org/?title=黑白&x=1#end";
  QImage logo(24, 24, QImage::Format_RGB32);
  logo.fill(Qt::red);
  QRCodeTool worker;
  EXPECT_TRUE(worker.GetQRimage().isNull());
  // A width of 257 is just past one step of 256, so the size of 512 expected below checks the
  // rounding too; the height of 1 has no effect.
  worker.EncodeQRCode(link, {257, 1});
  while (worker.IsEncodeing()) QThread::yieldCurrentThread();
  EXPECT_EQ(worker.GetQRimage().size(), QSize(512, 512));
  for (const QImage& code :
       {QRCodeTool::NormalEncodeQRCode(link, {256, 10}), worker.GetQRimage(),
        QRCodeTool::GenerateQRCodeHasLogo(link, {280, 300}, logo),
        QRCodeUtils::CreateQRCodeTextureWithColor(link, {300, 300}, Qt::darkBlue, Qt::yellow)})
    EXPECT_EQ(ReadBack(code), link);
}

TEST(QRCode, WhatCannotBeEncodedGivesNoPicture) {
  EXPECT_TRUE(QRCodeTool::NormalEncodeQRCode({}, {256, 256}).isNull());
  EXPECT_TRUE(QRCodeTool::NormalEncodeQRCode("x", {0, 256}).isNull());
  // The largest code at the lowest correction level holds 2953 bytes, so 3000 are too many. The
  // null picture must also survive the scaling.
  EXPECT_TRUE(QRCodeUtils::CreateQRCodeTexture(QString(3000, 'x'), {256, 256}).isNull());
}

}  // namespace
