namespace Korvo.Battle.Messenger;

using Korvo.Game.Controllers;

/// <summary>The points of a unit's body are known.</summary>
public sealed class NewBattleUnitVisualSignal(string uid, IUnitWorldPoints unitWorldPoints) : IBattleSignal
{
    public readonly string Uid = uid;
    public readonly IUnitWorldPoints UnitWorldPoints = unitWorldPoints;
}
