namespace Korvo.Battle.Messenger;

using Korvo.Game.Controllers;

/// <summary>A unit has received a body, so effects can use the points on it.</summary>
public sealed class NewBattleUnitVisualSignal(string uid, IUnitWorldPoints unitWorldPoints) : IBattleSignal
{
    public readonly string Uid = uid;
    public readonly IUnitWorldPoints UnitWorldPoints = unitWorldPoints;
}
