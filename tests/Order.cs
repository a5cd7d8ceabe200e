// Runs all tests one after the other, because a process can have only one client: its clock, scenes and log are static.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
