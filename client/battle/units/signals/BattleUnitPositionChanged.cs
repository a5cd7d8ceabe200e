namespace Korvo.Battle.Messenger;

using System.Numerics;

/// <summary>
/// A snapshot has moved a unit. <see cref="NewPosition"/> is the position before the move, in spite of the property's
/// name.
/// </summary>
public sealed class BattleUnitPositionChanged(string uid, Vector2 newPosition) : IBattleSignal
{
    public readonly string UID = uid;
    public readonly Vector2 NewPosition = newPosition;
}
