import Client.Problems

UIGamingLadPassthroughHistoryView {
  id: view
  StageProblems { view: view }
}
