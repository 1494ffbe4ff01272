import Client.Problems

UIGamingLADStudyView {
  id: view
  ExerciseTable { view: view }
}
