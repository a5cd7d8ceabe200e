namespace Korvo.Core.Signals;

/// <summary>The state of missions or grind battles has changed. Subscribers receive null.</summary>
public sealed class MissionsUpdateSignal : IGameSignal;
