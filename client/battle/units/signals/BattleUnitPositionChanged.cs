namespace Korvo.Battle.Messenger;

using System.Numerics;

/// <summary>
/// A snapshot has moved a unit. In spite of its name, <see cref="NewPosition"/> is the position before the move.
/// </summary>
public sealed class BattleUnitPositionChanged(string uid, Vector2 newPosition) : IBattleSignal
{
    public readonly string UID = uid;
    public readonly Vector2 NewPosition = newPosition;
}
