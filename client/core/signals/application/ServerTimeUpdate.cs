namespace Korvo.Core.Signals;

/// <summary>The server's time was measured again, so countdowns must be updated. Subscribers receive null.</summary>
public sealed class ServerTimeUpdate : IGameSignal;
