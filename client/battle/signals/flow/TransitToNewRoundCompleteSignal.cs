namespace Korvo.Battle.Messenger;

/// <summary>Grid and camera of the new round are in place.</summary>
public sealed class TransitToNewRoundCompleteSignal : IBattleSignal;
