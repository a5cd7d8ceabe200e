namespace Korvo.Core.Signals;

/// <summary>The requests to join the clan have changed.</summary>
public sealed class ClanRequestsUpdateSignal : IGameSignal;
