import Client.ProblemsVersus

UIFriendlyInvite {}
