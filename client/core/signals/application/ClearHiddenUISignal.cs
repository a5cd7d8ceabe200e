namespace Korvo.Core.Signals;

/// <summary>Memory is low: hidden windows that allow it go away.</summary>
public sealed class ClearHiddenUISignal : IGameSignal;
