-- The maps, where one arrives, and the ways between them.
return {
    {map = "village", name = "村庄", x = 62.4, z = 54.6, heading = 0,
     gates = {{teleport = 1, x = 59.6, z = 37, to = 2, arriveX = 43, arriveZ = 43}}},
    {map = "meadow", name = "池塘草地", x = 43, z = 43, heading = 20,
     gates = {{teleport = 2, x = 42.4, z = 39, to = 1, arriveX = 60, arriveZ = 41}}},
}
