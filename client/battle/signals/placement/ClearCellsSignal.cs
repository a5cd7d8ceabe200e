namespace Korvo.Battle.Messenger;

/// <summary>Asks to remove the highlights from all cells.</summary>
public sealed class ClearCellsSignal : IBattleSignal;
