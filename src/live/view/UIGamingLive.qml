import Client.Live

UIGamingLiveView {
  id: view
  LiveTable { view: view }
}
