namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Somebody was given work.</summary>
[Unused]
public sealed class WorkerSetTrigger : SignalTrigger<WorkerSetSignal>;
