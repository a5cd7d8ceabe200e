namespace Korvo.Battle.Messenger;

/// <summary>No cell is to be lit any more.</summary>
public sealed class ClearCellsSignal : IBattleSignal;
