namespace Korvo.Tests;

/// <summary>
/// Runs tests one after the other. A process can have only one client, because the clock, the scenes and the log are
/// static.
/// </summary>
[CollectionDefinition(nameof(SingleClientCollection), DisableParallelization = true)]
public sealed class SingleClientCollection;
