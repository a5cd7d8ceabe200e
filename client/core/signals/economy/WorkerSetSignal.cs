namespace Korvo.Core.Signals;

/// <summary>A worker was assigned to a building.</summary>
public sealed class WorkerSetSignal : IGameSignal;
