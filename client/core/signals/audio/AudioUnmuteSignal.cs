namespace Korvo.Core.Signals;

/// <summary>Ends the silence.</summary>
public sealed class AudioUnmuteSignal : IGameSignal;
