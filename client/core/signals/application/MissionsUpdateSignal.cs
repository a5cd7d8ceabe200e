namespace Korvo.Core.Signals;

/// <summary>The state of missions or grind battles has changed. Raised as null.</summary>
public sealed class MissionsUpdateSignal : IGameSignal;
