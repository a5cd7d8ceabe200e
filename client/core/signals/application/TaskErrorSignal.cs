namespace Korvo.Core.Signals;

/// <summary>The player has closed the maintenance notice; the start cannot go on.</summary>
public sealed class TaskErrorSignal : IGameSignal;
