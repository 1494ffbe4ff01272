import Client.Problems

UIGamingLadBankView {
  id: view
  ExerciseTable { view: view }
}
