namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has assigned a worker to a building.</summary>
[Unused]
public sealed class WorkerSetTrigger : SignalTrigger<WorkerSetSignal>;
