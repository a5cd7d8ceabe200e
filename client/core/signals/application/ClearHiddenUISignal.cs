namespace Korvo.Core.Signals;

/// <summary>Memory is low. Hidden windows that can be created again are destroyed.</summary>
public sealed class ClearHiddenUISignal : IGameSignal;
