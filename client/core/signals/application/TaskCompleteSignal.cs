namespace Korvo.Core.Signals;

/// <summary>The player has postponed an update, so the start continues.</summary>
public sealed class TaskCompleteSignal : IGameSignal;
