namespace Korvo.Core.Signals;

/// <summary>The battle is over: whoever still waits for its fighters to be loaded can go on without them.</summary>
public sealed class NobodyToLoadSignal : IGameSignal;
