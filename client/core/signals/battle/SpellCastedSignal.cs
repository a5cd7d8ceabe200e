namespace Korvo.Core.Signals;

/// <summary>The server has accepted a spell.</summary>
public sealed class SpellCastedSignal : IGameSignal;
