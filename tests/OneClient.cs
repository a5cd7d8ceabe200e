namespace Korvo.Tests;

/// <summary>
/// One client lives in a process at a time: tests that touch the engine's statics (the clock, the scenes, the log) run
/// one after another.
/// </summary>
[CollectionDefinition(nameof(OneClient), DisableParallelization = true)]
public sealed class OneClient;
