import Client.Analysis

UIKairo {}
