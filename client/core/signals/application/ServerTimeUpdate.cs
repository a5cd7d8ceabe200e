namespace Korvo.Core.Signals;

/// <summary>The server's time was measured again, so all countdowns must be updated. Raised as null.</summary>
public sealed class ServerTimeUpdate : IGameSignal;
