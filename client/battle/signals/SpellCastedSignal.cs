namespace Korvo.Battle.Messenger;

using Korvo.Protocol;

/// <summary>The server has accepted a spell of the player.</summary>
public sealed record SpellCastedSignal(
    string SpellId,
    string SpellContainerId,
    GridPosition Position,
    int SlotIndex,
    float SpellRadius,
    string CastId,
    float ApproximateTime
) : IBattleSignal;
