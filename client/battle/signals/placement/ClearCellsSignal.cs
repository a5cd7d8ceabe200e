namespace Korvo.Battle.Messenger;

/// <summary>Asks to remove what is shown during a drag: the glow under the hero, and his path.</summary>
public sealed class ClearCellsSignal : IBattleSignal;
