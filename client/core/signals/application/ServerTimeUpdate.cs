namespace Korvo.Core.Signals;

/// <summary>The server's clock was measured anew; countdowns to its times have moved. Raised as null.</summary>
public sealed class ServerTimeUpdate : IGameSignal;
