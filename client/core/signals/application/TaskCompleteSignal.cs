namespace Korvo.Core.Signals;

/// <summary>The player has put off an update; the start goes on.</summary>
public sealed class TaskCompleteSignal : IGameSignal;
