namespace Korvo.Core.Signals;

/// <summary>The models of the heroes that the player can place on the battlefield were created.</summary>
public sealed class GhostPrepareCompleteSignal : IGameSignal;
