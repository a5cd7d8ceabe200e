namespace Korvo.Core.Signals;

/// <summary>The player has closed the message about maintenance, so the start has failed.</summary>
public sealed class TaskErrorSignal : IGameSignal;
