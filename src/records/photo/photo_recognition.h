#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

#include "engine/text/json.h"
#include "http/core/web_request.h"

// How one recognition ended: from 100004 the service's codes, from 200001 our own.
enum class RecognitionResult : int {
  Success = 0,
  RemainingNumberZero = 100004,
  RecognitionFileParseFailed = 100006,
  NoPhotoBoard = 100009,
  CurlTimeout = 100012,  // not ready yet
  FrequencyExceed = 100014,
  ServerOverload = 100016,
  ServerFileNotExist = 100017,  // not ready yet
  UploadPictureFailed = 200001,
  UploadPictureTimeout = 200002,
  ServerProcessingFailed = 200003,
  ServerProcessingTimeout = 200004,
};
QString NameOf(RecognitionResult result);

struct ResultPhotoDto {
  RecognitionResult result = RecognitionResult::Success;
  Json jsonObjects;  // the last poll's reply; null when it didn't come to one
  int uploadParameter = 19;
  QString ImagePath;
};

// The three commands of the web service that reads a board from a photograph, ready to be sent.
namespace PhotoRecognition {

inline constexpr int kPartOfBoard = 20;  // an upload parameter; the others are board sizes
inline constexpr int kUnlimited = 10000;

WebRequestPtr Query();
WebRequestPtr Submit(const QByteArray& picture, int uploadParameter);
WebRequestPtr Poll(const QString& reserve);
// None when the request failed or what came is no JSON object.
std::optional<Json> ReplyOf(const WebRequest& request);

std::optional<int> UploadParameterOf(const QString& type);
QString RemainText(int count);

}  // namespace PhotoRecognition
