-- The numbers of the messages between these scripts and the server, by the names that they have in
-- config/protocol/protocols.protocol. `system` is their common number. 19 is taken, too: see there.
return {system = 200, Login = 1, Welcome = 2, Travel = 3, Arrived = 4, Choose = 5, AreYouThere = 7, Yes = 8, PassGate = 9,
    Skills = 10, Reward = 11, Boss = 12, Owns = 13, Buy = 14, Answer = 15, Wares = 16, Ride = 17, Weather = 18, Dazed = 20,
    TurnBack = 21, Sell = 22, Use = 23, Progress = 24, Farewell = 25, Ask = 26, Rest = 27, LoginWithoutName = 28,
    TakenOver = 29, Version = 30}
