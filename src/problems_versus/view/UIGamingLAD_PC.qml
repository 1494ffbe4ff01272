import Client.ProblemsVersus

UIGamingLAD {}
