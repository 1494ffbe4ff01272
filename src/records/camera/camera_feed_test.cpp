/*
 * Checks that a feed goes on after listeners that are slower than the camera's thread is willing
 * to wait. A GStreamer provider offers one device, whose element is a live test source; CameraFeed
 * then opens it like any other camera. The provider has to be registered before the feed looks for
 * devices.
 */
#include <gst/gst.h>
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QThread>

#include "records/camera/camera_feed.h"

// A webcam for machines without one: GStreamer finds it as it finds a real one, and it films a test picture.
struct TestWebcam {
  // GObject treats a pointer to the object as one to its parent, so the parent must be the first
  // member. The same holds for the class structs.
  GstDevice device;
};
struct TestWebcamClass {
  GstDeviceClass device;
};
// Defines test_webcam_get_type and expects the two init functions under exactly these names.
G_DEFINE_TYPE(TestWebcam, test_webcam, GST_TYPE_DEVICE)
static constexpr const char* kWebcamFormat = "video/x-raw,format=YUY2,width=640,height=480,framerate=30/1";
static void test_webcam_init(TestWebcam*) {}
static void test_webcam_class_init(TestWebcamClass* type) {
  // Called when the device is to be opened. The true gives the bin a pad of its own for the
  // source's open end, without which it couldn't be linked.
  type->device.create_element = [](GstDevice*, const char*) {
    const QByteArray source = QByteArray("videotestsrc is-live=true ! ") + kWebcamFormat;
    return gst_parse_bin_from_description(source.constData(), true, nullptr);
  };
}

struct TestWebcams {
  GstDeviceProvider provider;
};
struct TestWebcamsClass {
  GstDeviceProviderClass provider;
};
G_DEFINE_TYPE(TestWebcams, test_webcams, GST_TYPE_DEVICE_PROVIDER)
static void test_webcams_init(TestWebcams*) {}
static void test_webcams_class_init(TestWebcamsClass* type) {
  gst_device_provider_class_set_static_metadata(&type->provider, "Webcams", "Source/Video", "For tests", "-");
  type->provider.start = [](GstDeviceProvider* provider) {
    GstCaps* format = gst_caps_from_string(kWebcamFormat);
    GstStructure* properties = gst_structure_new_empty("webcam");
    gst_device_provider_device_add(
        provider,
        GST_DEVICE(g_object_new(test_webcam_get_type(), "display-name", "Webcam", "caps", format,
                                "device-class", "Video/Source", "properties", properties, nullptr)));
    // The device holds its own hold on both, so those taken here are given back.
    gst_caps_unref(format);
    gst_structure_free(properties);
    return gboolean(true);
  };
}

namespace {

// The camera's own thread doesn't wait for long.
TEST(CameraFeed, GoesOnAfterAPictureThatTookItsTime) {
  gst_init(nullptr, nullptr);
  ASSERT_TRUE(
      gst_device_provider_register(nullptr, "testwebcams", GST_RANK_PRIMARY, test_webcams_get_type()));
  CameraFeed camera;
  int pictures = 0;
  QObject::connect(&camera, &CameraFeed::frameArrived, [&pictures] {
    // Longer than the 0.3 s that the camera's thread waits, twice in a row.
    if (++pictures <= 2) QThread::msleep(500);
  });
  ASSERT_TRUE(camera.Open({640, 480}, 12));
  // Frames are delivered through the event loop, so it has to run here. The deadline ends the wait
  // if the camera falls silent.
  for (const QDeadlineTimer until(30000); pictures <= 10 && !until.hasExpired(); QThread::msleep(2))
    QCoreApplication::processEvents();
  EXPECT_GT(pictures, 10);
  EXPECT_EQ(camera.Frame().size(), QSize(640, 480));
}

}  // namespace
