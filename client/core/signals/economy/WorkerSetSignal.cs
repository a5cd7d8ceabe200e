namespace Korvo.Core.Signals;

/// <summary>A worker was assigned.</summary>
public sealed class WorkerSetSignal : IGameSignal;
