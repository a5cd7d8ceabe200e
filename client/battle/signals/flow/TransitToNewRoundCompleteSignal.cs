namespace Korvo.Battle.Messenger;

/// <summary>The grid and the camera are ready for the new round.</summary>
public sealed class TransitToNewRoundCompleteSignal : IBattleSignal;
