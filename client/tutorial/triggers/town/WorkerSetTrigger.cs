namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Somebody was given work.</summary>
public sealed class WorkerSetTrigger : SignalTrigger<WorkerSetSignal>;
