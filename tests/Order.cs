// One client lives in a process at a time: its clocks, scenes and logs are static, so no two tests run at once.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
